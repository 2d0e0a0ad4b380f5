import { drawIcon } from '#client/ui/icons/drawing/drawIcon.ts'
import { circleNode, type Drawing, type DrawingNode } from '#client/ui/icons/drawing/nodes.ts'

const [kind, circle] = circleNode(12, 12, 9.5)
const ring: DrawingNode = [kind, { ...circle, 'data-layer': 'status-ring' }]
export const dashedRing: DrawingNode = [kind, { ...ring[1], strokeDasharray: '2 3' }]

/** A sign inside a ring, for what state a thing is in. */
export const drawStatusIcon = (name: string, sign: Drawing, around = ring) => drawIcon(name, [around, ...sign])
