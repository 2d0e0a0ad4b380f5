/*
 * Draws the alert status: a bar from 7.5 to 12.5 above a dot.
 */
import { drawStatusIcon } from '#client/ui/icons/drawing/drawStatusIcon.ts'
import { circleNode, pathNode } from '#client/ui/icons/drawing/nodes.ts'

export const RiridaStatusAlert = drawStatusIcon('statusAlert', [pathNode('M12 7.5v5'), circleNode(12, 16.5, 0.8)])
