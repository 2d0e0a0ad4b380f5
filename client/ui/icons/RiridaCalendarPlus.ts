import { drawBadgedIcon } from '#client/ui/icons/drawing/drawBadgedIcon.ts'

export const RiridaCalendarPlus = drawBadgedIcon('calendarPlus', 'calendar', 'plus')
