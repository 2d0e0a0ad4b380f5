/*
 * Draws a tick that leaves its circle through a gap at the upper right.
 */
import { drawIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaStatusClosed = drawIcon('statusClosed', [
  ['path', { d: 'M21.801 10A10 10 0 1 1 17 3.335', strokeWidth: 2 }],
  ['path', { d: 'm9 11 3 3L22 4', strokeWidth: 2 }],
])
