import { drawIcon } from '#client/ui/icons/drawing/drawIcon.ts'
import { orbitDot, pathNode, toneLayer } from '#client/ui/icons/drawing/nodes.ts'

export const RiridaAttendance = drawIcon('attendance', [
  toneLayer('M3.5 10h17v7a3.5 3.5 0 0 1-3.5 3.5H7A3.5 3.5 0 0 1 3.5 17Z'),
  pathNode('M13.5 5H7a3.5 3.5 0 0 0-3.5 3.5V17A3.5 3.5 0 0 0 7 20.5h10a3.5 3.5 0 0 0 3.5-3.5v-6'),
  pathNode('M8 2.5v5M3.5 10h11'),
  pathNode('m8 15 3 3 6-6'),
  orbitDot(20, 4),
])
