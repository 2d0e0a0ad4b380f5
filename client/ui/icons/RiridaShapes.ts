/*
 * Supplies the shapes icon from the lucide glyph called Shapes.
 */
import { Shapes } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaShapes = drawPlainIcon('shapes', Shapes)
