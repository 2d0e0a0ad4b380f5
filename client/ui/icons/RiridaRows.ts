/*
 * Supplies the rows icon, using lucide's Rows3 for its shape.
 */
import { Rows3 } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaRows = drawPlainIcon('rows', Rows3)
