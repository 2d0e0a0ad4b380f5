import { drawIcon } from '#client/ui/icons/drawing/drawIcon.ts'
import { orbitDot, pathNode, toneLayer } from '#client/ui/icons/drawing/nodes.ts'

export const RiridaEmail = drawIcon('email', [
  toneLayer(
    'M5.5 5.5h13A2.5 2.5 0 0 1 21 8v8.5a2.5 2.5 0 0 1-2.5 2.5h-13A2.5 2.5 0 0 1 3 16.5V8a2.5 2.5 0 0 1 2.5-2.5Z',
  ),
  pathNode('M14 5.5H5.5A2.5 2.5 0 0 0 3 8v8.5A2.5 2.5 0 0 0 5.5 19h13a2.5 2.5 0 0 0 2.5-2.5v-6'),
  pathNode('M6.5 9.5l5.5 4L17 10'),
  orbitDot(),
])
