/*
 * Draws a vault door with hinges and a dial; the tone starts at the upright line, x 7, and the dot
 * gets its own position.
 */
import { drawIcon } from '#client/ui/icons/drawing/drawIcon.ts'
import { circleNode, orbitDot, pathNode, toneLayer } from '#client/ui/icons/drawing/nodes.ts'

export const RiridaVault = drawIcon('vault', [
  toneLayer('M7 3.5h10a3 3 0 0 1 3 3v11a3 3 0 0 1-3 3H7Z'),
  pathNode('M14 3.5H6a2.5 2.5 0 0 0-2.5 2.5v12A2.5 2.5 0 0 0 6 20.5h12a2.5 2.5 0 0 0 2.5-2.5v-7'),
  pathNode('M7 3.5v17M2.5 8H5m-2.5 8H5'),
  circleNode(13.5, 12.5, 3.2),
  pathNode('M13.5 9.3v2.3m2.8 2.5-2-1.1m-3.6 1.1 2-1.1'),
  orbitDot(20, 4),
])
