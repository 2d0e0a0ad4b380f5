import { drawBadgedIcon } from '#client/ui/icons/drawing/drawBadgedIcon.ts'

export const RiridaBellPlus = drawBadgedIcon('bellPlus', 'bell', 'plus')
