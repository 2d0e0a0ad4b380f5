import { drawBadgedIcon } from '#client/ui/icons/drawing/drawBadgedIcon.ts'

export const RiridaListFilter = drawBadgedIcon('listFilter', 'list', 'minus')
