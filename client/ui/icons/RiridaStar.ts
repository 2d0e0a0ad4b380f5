/*
 * Supplies the star icon from the lucide glyph called Star.
 */
import { Star } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaStar = drawPlainIcon('star', Star)
