/*
 * Supplies the sortZA icon from lucide's ArrowUpAZ: only the arrow turns.
 */
import { ArrowUpAZ } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaSortZA = drawPlainIcon('sortZA', ArrowUpAZ)
