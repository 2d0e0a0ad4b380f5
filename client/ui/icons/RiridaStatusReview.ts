/*
 * Draws the review status as an eye: two mirrored curves around a pupil of radius 1.5.
 */
import { drawStatusIcon } from '#client/ui/icons/drawing/drawStatusIcon.ts'
import { circleNode, pathNode } from '#client/ui/icons/drawing/nodes.ts'

export const RiridaStatusReview = drawStatusIcon('statusReview', [
  pathNode('M6 12c3-5.5 9-5.5 12 0-3 5.5-9 5.5-12 0Z'),
  circleNode(12, 12, 1.5),
])
