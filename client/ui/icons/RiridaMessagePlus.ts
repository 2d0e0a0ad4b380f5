import { drawBadgedIcon } from '#client/ui/icons/drawing/drawBadgedIcon.ts'

export const RiridaMessagePlus = drawBadgedIcon('messagePlus', 'message', 'plus')
