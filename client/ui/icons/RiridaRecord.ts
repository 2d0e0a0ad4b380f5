/*
 * Draws a record icon: a ring of radius 9 around a filled dot.
 */
import { drawIcon } from '#client/ui/icons/drawing/drawIcon.ts'
import { circleNode, filledDot } from '#client/ui/icons/drawing/nodes.ts'

export const RiridaRecord = drawIcon('record', [circleNode(12, 12, 9), filledDot(12, 12, 4)])
