/*
 * Draws a lifebuoy with three spokes; the tone's inner circle runs the opposite way to the outer
 * one, which keeps the hole unfilled.
 */
import { drawIcon } from '#client/ui/icons/drawing/drawIcon.ts'
import { circleNode, orbitDot, pathNode, toneLayer } from '#client/ui/icons/drawing/nodes.ts'

export const RiridaSupport = drawIcon('support', [
  toneLayer('M12 3.5a8.5 8.5 0 1 1 0 17 8.5 8.5 0 0 1 0-17Zm0 5a3.5 3.5 0 1 0 0 7 3.5 3.5 0 0 0 0-7Z'),
  pathNode('M14.5 3.9a8.5 8.5 0 1 0 5.8 6.6'),
  circleNode(12, 12, 3.5),
  pathNode('M6.1 6.1l3.3 3.3m5.2 5.2 3.3 3.3m-11.8 0 3.3-3.3'),
  orbitDot(),
])
