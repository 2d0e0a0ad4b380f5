/*
 * Supplies the signal icon from the lucide glyph called Signal.
 */
import { Signal } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaSignal = drawPlainIcon('signal', Signal)
