import { MessageSquareShare } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaMessageShare = drawPlainIcon('messageShare', MessageSquareShare)
