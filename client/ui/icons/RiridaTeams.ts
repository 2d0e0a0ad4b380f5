/*
 * Draws one person in front of two partly drawn ones; the tone fills only the middle body, and its
 * outline is left open at the bottom.
 */
import { drawIcon } from '#client/ui/icons/drawing/drawIcon.ts'
import { circleNode, orbitDot, pathNode, toneLayer } from '#client/ui/icons/drawing/nodes.ts'

export const RiridaTeams = drawIcon('teams', [
  toneLayer('M6.5 20.5v-1a5.5 5.5 0 0 1 11 0v1Z'),
  circleNode(12, 9.5, 3.2),
  pathNode('M6.5 20.5v-1a5.5 5.5 0 0 1 11 0v1'),
  pathNode('M6 11.8a2.6 2.6 0 1 1 .9-4.9M2 18.2a4.2 4.2 0 0 1 2.6-3.6'),
  pathNode('M18 11.8a2.6 2.6 0 0 0 1.2-3.7m-.8 6.5a4.2 4.2 0 0 1 2.6 3.6'),
  orbitDot(),
])
