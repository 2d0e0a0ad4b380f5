/*
 * Supplies the sortAsc icon, with the arrow up: lucide's ArrowUpNarrowWide.
 */
import { ArrowUpNarrowWide } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaSortAsc = drawPlainIcon('sortAsc', ArrowUpNarrowWide)
