import { CalendarPlus } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaCalendarPlus = drawPlainIcon('calendarPlus', CalendarPlus)
