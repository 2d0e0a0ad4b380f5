/*
 * Draws the plus status: two 10-unit bars crossing at the centre.
 */
import { drawStatusIcon } from '#client/ui/icons/drawing/drawStatusIcon.ts'
import { pathNode } from '#client/ui/icons/drawing/nodes.ts'

export const RiridaStatusPlus = drawStatusIcon('statusPlus', [pathNode('M12 7v10m-5-5h10')])
