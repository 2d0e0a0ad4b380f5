import { drawIcon } from '#client/ui/icons/drawing/drawIcon.ts'
import { orbitDot, pathNode, toneLayer } from '#client/ui/icons/drawing/nodes.ts'

export const RiridaAutomations = drawIcon('automations', [
  toneLayer('M6 3.5h12a2.5 2.5 0 0 1 2.5 2.5v12a2.5 2.5 0 0 1-2.5 2.5H6A2.5 2.5 0 0 1 3.5 18V6A2.5 2.5 0 0 1 6 3.5Z'),
  pathNode('M14 3.5H6A2.5 2.5 0 0 0 3.5 6v12A2.5 2.5 0 0 0 6 20.5h12a2.5 2.5 0 0 0 2.5-2.5v-7.5'),
  pathNode('M12.6 7.5 8 13.2h3.8l-.6 3.8 4.8-5.7h-3.8Z'),
  orbitDot(),
])
