/*
 * Draws the status arrow pointing right, its shaft centred on x 12.
 */
import { drawStatusIcon } from '#client/ui/icons/drawing/drawStatusIcon.ts'
import { pathNode } from '#client/ui/icons/drawing/nodes.ts'

export const RiridaStatusArrowRight = drawStatusIcon('statusArrowRight', [pathNode('M6.5 12h11m-4-4 4 4-4 4')])
