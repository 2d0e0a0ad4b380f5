/*
 * Draws a screen on a stand with a pointer inside; its outline stays open at the upper right, from
 * (14, 4.5) to (21, 10.5).
 */
import { drawIcon } from '#client/ui/icons/drawing/drawIcon.ts'
import { orbitDot, pathNode, toneLayer } from '#client/ui/icons/drawing/nodes.ts'

export const RiridaRemote = drawIcon('remote', [
  toneLayer('M5 4.5h14a2 2 0 0 1 2 2V15a2 2 0 0 1-2 2H5a2 2 0 0 1-2-2V6.5a2 2 0 0 1 2-2Z'),
  pathNode('M14 4.5H5a2 2 0 0 0-2 2V15a2 2 0 0 0 2 2h14a2 2 0 0 0 2-2v-4.5'),
  pathNode('M8.5 20.5h7M12 17v3.5'),
  pathNode('m9.5 8.5 5.5 2.2-2.4 1-1 2.3Z'),
  orbitDot(),
])
