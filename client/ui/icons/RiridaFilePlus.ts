import { drawBadgedIcon } from '#client/ui/icons/drawing/drawBadgedIcon.ts'

export const RiridaFilePlus = drawBadgedIcon('filePlus', 'file', 'plus')
