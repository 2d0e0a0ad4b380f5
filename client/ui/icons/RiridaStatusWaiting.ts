/*
 * Draws the waiting status as an hourglass whose sides cross at the centre, (12, 12).
 */
import { drawStatusIcon } from '#client/ui/icons/drawing/drawStatusIcon.ts'
import { pathNode } from '#client/ui/icons/drawing/nodes.ts'

export const RiridaStatusWaiting = drawStatusIcon('statusWaiting', [
  pathNode('M8 6.5h8m-8 11h8M9 6.5V9l6 6v2.5M15 6.5V9l-6 6v2.5'),
])
