import { CalendarClock } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaCalendarClock = drawPlainIcon('calendarClock', CalendarClock)
