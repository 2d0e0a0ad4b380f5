/*
 * Supplies the type icon from the lucide glyph called Type.
 */
import { Type } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaType = drawPlainIcon('type', Type)
