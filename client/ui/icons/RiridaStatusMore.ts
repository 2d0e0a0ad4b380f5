/*
 * Draws the more status: three small circles on the middle line, 4.5 units apart.
 */
import { drawStatusIcon } from '#client/ui/icons/drawing/drawStatusIcon.ts'
import { circleNode } from '#client/ui/icons/drawing/nodes.ts'

export const RiridaStatusMore = drawStatusIcon('statusMore', [
  circleNode(7.5, 12, 0.7),
  circleNode(12, 12, 0.7),
  circleNode(16.5, 12, 0.7),
])
