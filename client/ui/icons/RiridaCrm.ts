import { drawIcon } from '#client/ui/icons/drawing/drawIcon.ts'
import { circleNode, orbitDot, pathNode, toneLayer } from '#client/ui/icons/drawing/nodes.ts'

export const RiridaCrm = drawIcon('crm', [
  toneLayer('M5.5 4.5h13A2.5 2.5 0 0 1 21 7v10a2.5 2.5 0 0 1-2.5 2.5h-13A2.5 2.5 0 0 1 3 17V7a2.5 2.5 0 0 1 2.5-2.5Z'),
  pathNode('M14 4.5H5.5A2.5 2.5 0 0 0 3 7v10a2.5 2.5 0 0 0 2.5 2.5h13A2.5 2.5 0 0 0 21 17v-6.5'),
  circleNode(8.7, 10.2, 1.9),
  pathNode('M5.8 15.8a3 3 0 0 1 5.8 0'),
  pathNode('M14.5 12.5H18m-3.5 3.3H17'),
  orbitDot(),
])
