/*
 * Supplies the sprout icon from the lucide glyph called Sprout.
 */
import { Sprout } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaSprout = drawPlainIcon('sprout', Sprout)
