import { drawIcon } from '#client/ui/icons/drawing/drawIcon.ts'
import { orbitDot, pathNode, toneLayer } from '#client/ui/icons/drawing/nodes.ts'

export const RiridaChat = drawIcon('chat', [
  toneLayer(
    'M7.5 4h9A4.5 4.5 0 0 1 21 8.5v4a4.5 4.5 0 0 1-4.5 4.5H13l-4.5 3.5V17h-1A4.5 4.5 0 0 1 3 12.5v-4A4.5 4.5 0 0 1 7.5 4Z',
  ),
  pathNode('M14.5 4h-7A4.5 4.5 0 0 0 3 8.5v4A4.5 4.5 0 0 0 7.5 17h1v3.5L13 17h3.5a4.5 4.5 0 0 0 4.5-4.5v-2'),
  pathNode('M8 9h5m-5 3.5h7.5'),
  orbitDot(),
])
