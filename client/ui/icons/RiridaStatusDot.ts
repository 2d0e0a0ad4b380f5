/*
 * Draws the dot status: a circle of radius 2.5 at the centre.
 */
import { drawStatusIcon } from '#client/ui/icons/drawing/drawStatusIcon.ts'
import { circleNode } from '#client/ui/icons/drawing/nodes.ts'

export const RiridaStatusDot = drawStatusIcon('statusDot', [circleNode(12, 12, 2.5)])
