/*
 * Supplies the radio icon from the lucide glyph called Radio.
 */
import { Radio } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaRadio = drawPlainIcon('radio', Radio)
