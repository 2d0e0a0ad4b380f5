/*
 * Supplies the shirt icon from the lucide glyph called Shirt.
 */
import { Shirt } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaShirt = drawPlainIcon('shirt', Shirt)
