/*
 * Supplies the sendToBack icon from the lucide glyph called SendToBack.
 */
import { SendToBack } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaSendToBack = drawPlainIcon('sendToBack', SendToBack)
