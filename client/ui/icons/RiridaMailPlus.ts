import { drawBadgedIcon } from '#client/ui/icons/drawing/drawBadgedIcon.ts'

export const RiridaMailPlus = drawBadgedIcon('mailPlus', 'mail', 'plus')
