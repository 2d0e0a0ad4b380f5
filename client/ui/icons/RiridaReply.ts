/*
 * Supplies the reply icon from the lucide glyph called Reply.
 */
import { Reply } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaReply = drawPlainIcon('reply', Reply)
