import { drawIcon } from '#client/ui/icons/drawing/drawIcon.ts'
import { orbitDot, pathNode, toneLayer } from '#client/ui/icons/drawing/nodes.ts'

export const RiridaForms = drawIcon('forms', [
  toneLayer('M7 4.5h10A2.5 2.5 0 0 1 19.5 7v11.5A2.5 2.5 0 0 1 17 21H7a2.5 2.5 0 0 1-2.5-2.5V7A2.5 2.5 0 0 1 7 4.5Z'),
  pathNode('M14 4.5H7A2.5 2.5 0 0 0 4.5 7v11.5A2.5 2.5 0 0 0 7 21h10a2.5 2.5 0 0 0 2.5-2.5v-8'),
  pathNode('M8.5 9.5h.1m2.9 0H15M8.5 13h.1m2.9 0h4m-7 3.5h.1m2.9 0h3'),
  orbitDot(),
])
