import { MessageSquareQuote } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaMessageQuote = drawPlainIcon('messageQuote', MessageSquareQuote)
