import { drawBadgedIcon } from '#client/ui/icons/drawing/drawBadgedIcon.ts'

export const RiridaCalendarCheck = drawBadgedIcon('calendarCheck', 'calendar', 'check')
