/*
 * Supplies the direction-neutral sort icon, using lucide's ArrowDownUp for its shape.
 */
import { ArrowDownUp } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaSort = drawPlainIcon('sort', ArrowDownUp)
