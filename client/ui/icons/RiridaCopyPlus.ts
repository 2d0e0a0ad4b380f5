import { drawBadgedIcon } from '#client/ui/icons/drawing/drawBadgedIcon.ts'

export const RiridaCopyPlus = drawBadgedIcon('copyPlus', 'copy', 'plus')
