/*
 * Supplies the trees icon from the lucide glyph called Trees.
 */
import { Trees } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaTrees = drawPlainIcon('trees', Trees)
