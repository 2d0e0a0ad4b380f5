import { drawIcon } from '#client/ui/icons/drawing/drawIcon.ts'
import { orbitDot, pathNode, toneLayer } from '#client/ui/icons/drawing/nodes.ts'

export const RiridaMeet = drawIcon('meet', [
  toneLayer('M5.5 6.5h8A2.5 2.5 0 0 1 16 9v7a2.5 2.5 0 0 1-2.5 2.5h-8A2.5 2.5 0 0 1 3 16V9a2.5 2.5 0 0 1 2.5-2.5Z'),
  pathNode('M13 6.5H5.5A2.5 2.5 0 0 0 3 9v7a2.5 2.5 0 0 0 2.5 2.5h8A2.5 2.5 0 0 0 16 16v-5'),
  pathNode('m16 14 5 3V9.5l-3 1.8'),
  orbitDot(),
])
