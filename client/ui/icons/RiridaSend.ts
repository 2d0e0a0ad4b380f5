/*
 * Supplies the send icon from the lucide glyph called Send.
 */
import { Send } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaSend = drawPlainIcon('send', Send)
