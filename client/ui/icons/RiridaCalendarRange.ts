import { CalendarRange } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaCalendarRange = drawPlainIcon('calendarRange', CalendarRange)
