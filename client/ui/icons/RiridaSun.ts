/*
 * Supplies the sun icon from the lucide glyph called Sun.
 */
import { Sun } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaSun = drawPlainIcon('sun', Sun)
