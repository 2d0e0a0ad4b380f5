import { drawBadgedIcon } from '#client/ui/icons/drawing/drawBadgedIcon.ts'

export const RiridaListPlus = drawBadgedIcon('listPlus', 'list', 'plus')
