import { drawBadgedIcon } from '#client/ui/icons/drawing/drawBadgedIcon.ts'

export const RiridaCalendarClock = drawBadgedIcon('calendarClock', 'calendar', 'clock')
