/*
 * Draws the minus status: a level bar from x 7 to 17.
 */
import { drawStatusIcon } from '#client/ui/icons/drawing/drawStatusIcon.ts'
import { pathNode } from '#client/ui/icons/drawing/nodes.ts'

export const RiridaStatusMinus = drawStatusIcon('statusMinus', [pathNode('M7 12h10')])
