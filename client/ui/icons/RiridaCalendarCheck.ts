import { CalendarCheck } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaCalendarCheck = drawPlainIcon('calendarCheck', CalendarCheck)
