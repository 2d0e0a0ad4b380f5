import { MessageSquareText } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaPlainChat = drawPlainIcon('plainChat', MessageSquareText)
