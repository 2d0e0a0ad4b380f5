import { MessageSquareReply } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaMessageReply = drawPlainIcon('messageReply', MessageSquareReply)
