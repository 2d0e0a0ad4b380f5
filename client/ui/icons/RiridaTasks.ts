/*
 * Draws a ticked box: the tone covers the whole square, while the outline stays open from (14,
 * 3.5) to (20.5, 10.5).
 */
import { drawIcon } from '#client/ui/icons/drawing/drawIcon.ts'
import { orbitDot, pathNode, toneLayer } from '#client/ui/icons/drawing/nodes.ts'

export const RiridaTasks = drawIcon('tasks', [
  toneLayer('M6 3.5h12a2.5 2.5 0 0 1 2.5 2.5v12a2.5 2.5 0 0 1-2.5 2.5H6A2.5 2.5 0 0 1 3.5 18V6A2.5 2.5 0 0 1 6 3.5Z'),
  pathNode('M14 3.5H6A2.5 2.5 0 0 0 3.5 6v12A2.5 2.5 0 0 0 6 20.5h12a2.5 2.5 0 0 0 2.5-2.5v-7.5'),
  pathNode('m8 12.2 3 3 5.5-6'),
  orbitDot(),
])
