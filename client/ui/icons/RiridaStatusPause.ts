/*
 * Draws the pause status: two upright bars, 2.5 units either side of centre.
 */
import { drawStatusIcon } from '#client/ui/icons/drawing/drawStatusIcon.ts'
import { pathNode } from '#client/ui/icons/drawing/nodes.ts'

export const RiridaStatusPause = drawStatusIcon('statusPause', [pathNode('M9.5 8v8m5-8v8')])
