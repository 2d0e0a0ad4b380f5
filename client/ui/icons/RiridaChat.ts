import { MessageSquare } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaChat = drawPlainIcon('chat', MessageSquare)
