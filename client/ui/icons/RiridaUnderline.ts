/*
 * Supplies the underline icon from the lucide glyph called Underline.
 */
import { Underline } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaUnderline = drawPlainIcon('underline', Underline)
