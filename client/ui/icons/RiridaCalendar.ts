import { CalendarDays } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaCalendar = drawPlainIcon('calendar', CalendarDays)
