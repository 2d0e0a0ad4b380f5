import { drawIcon } from '#client/ui/icons/drawing/drawIcon.ts'
import { circleNode, orbitDot, pathNode, toneLayer } from '#client/ui/icons/drawing/nodes.ts'

export const RiridaPeople = drawIcon('people', [
  toneLayer('M2.5 20v-1.5a5.5 5.5 0 0 1 11 0V20Z'),
  circleNode(8, 7, 3.1),
  circleNode(16.5, 8.5, 2.5),
  pathNode('M2.5 20v-1.5a5.5 5.5 0 0 1 11 0V20m2.5-6a4.5 4.5 0 0 1 4.5 4.5V20'),
  orbitDot(20.5, 3, 1.4),
])
