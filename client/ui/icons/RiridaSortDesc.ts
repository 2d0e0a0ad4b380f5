/*
 * Supplies the sortDesc icon, with the arrow down: lucide's ArrowDownWideNarrow.
 */
import { ArrowDownWideNarrow } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaSortDesc = drawPlainIcon('sortDesc', ArrowDownWideNarrow)
