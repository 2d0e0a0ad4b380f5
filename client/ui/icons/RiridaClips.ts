import { drawIcon } from '#client/ui/icons/drawing/drawIcon.ts'
import { orbitDot, pathNode, toneLayer } from '#client/ui/icons/drawing/nodes.ts'

export const RiridaClips = drawIcon('clips', [
  toneLayer('M12 3.5a8.5 8.5 0 1 1 0 17 8.5 8.5 0 0 1 0-17Z'),
  pathNode('M14.5 3.9a8.5 8.5 0 1 0 5.8 6.6'),
  pathNode('M10.2 8.8l5 3.2-5 3.2Z'),
  orbitDot(),
])
