/*
 * Draws the user status: a head circle above a half-circle for shoulders, 10 units wide.
 */
import { drawStatusIcon } from '#client/ui/icons/drawing/drawStatusIcon.ts'
import { circleNode, pathNode } from '#client/ui/icons/drawing/nodes.ts'

export const RiridaStatusUser = drawStatusIcon('statusUser', [
  circleNode(12, 8.5, 2.5),
  pathNode('M7 17.5a5 5 0 0 1 10 0'),
])
