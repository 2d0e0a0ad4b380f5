import { drawIcon } from '#client/ui/icons/drawing/drawIcon.ts'
import { orbitDot, pathNode, toneLayer } from '#client/ui/icons/drawing/nodes.ts'

export const RiridaInbox = drawIcon('inbox', [
  toneLayer('M3.5 13.5h4L9 16h6l1.5-2.5h4V17a3 3 0 0 1-3 3h-11a3 3 0 0 1-3-3Z'),
  pathNode('M14 4.5H7.8a2 2 0 0 0-1.9 1.3L3.5 13v4a3 3 0 0 0 3 3h11a3 3 0 0 0 3-3v-4l-.8-2.5'),
  pathNode('M3.5 13.5h4L9 16h6l1.5-2.5h4'),
  orbitDot(),
])
