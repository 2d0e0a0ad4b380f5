/*
 * Supplies the smartphone icon from the lucide glyph called Smartphone.
 */
import { Smartphone } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaSmartphone = drawPlainIcon('smartphone', Smartphone)
