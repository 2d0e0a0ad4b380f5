/*
 * Supplies the sortAZ icon, with the arrow down: lucide's ArrowDownAZ.
 */
import { ArrowDownAZ } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaSortAZ = drawPlainIcon('sortAZ', ArrowDownAZ)
