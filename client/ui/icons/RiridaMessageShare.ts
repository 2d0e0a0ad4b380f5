import { drawBadgedIcon } from '#client/ui/icons/drawing/drawBadgedIcon.ts'

export const RiridaMessageShare = drawBadgedIcon('messageShare', 'message', 'up')
