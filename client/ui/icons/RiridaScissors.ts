/*
 * Supplies the scissors icon from the lucide glyph called Scissors.
 */
import { Scissors } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaScissors = drawPlainIcon('scissors', Scissors)
