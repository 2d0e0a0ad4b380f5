import { drawIcon } from '#client/ui/icons/drawing/drawIcon.ts'
import { orbitDot, pathNode, toneLayer } from '#client/ui/icons/drawing/nodes.ts'

export const RiridaOffice = drawIcon('office', [
  toneLayer('M5 20.5V6a2.5 2.5 0 0 1 2.5-2.5H14L19 9v11.5Z'),
  pathNode('M13.5 3.5h-6A2.5 2.5 0 0 0 5 6v14.5m14-10v10'),
  pathNode('M3 20.5h18'),
  pathNode('M9 8.5h3m-3 4h3m-3 4h3m3.5-4v4'),
  orbitDot(),
])
