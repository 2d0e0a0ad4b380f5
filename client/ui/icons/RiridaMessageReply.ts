import { drawBadgedIcon } from '#client/ui/icons/drawing/drawBadgedIcon.ts'

export const RiridaMessageReply = drawBadgedIcon('messageReply', 'message', 'left')
