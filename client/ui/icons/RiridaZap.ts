/*
 * Supplies the zap icon from the lucide glyph called Zap.
 */
import { Zap } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaZap = drawPlainIcon('zap', Zap)
