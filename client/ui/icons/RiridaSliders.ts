/*
 * Supplies the sliders icon from lucide's Settings2, not its Settings glyph.
 */
import { Settings2 } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaSliders = drawPlainIcon('sliders', Settings2)
