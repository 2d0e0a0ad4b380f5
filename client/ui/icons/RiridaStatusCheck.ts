/*
 * Draws a ringed tick through drawIcon, giving both strokes their own width.
 */
import { drawIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaStatusCheck = drawIcon('statusCheck', [
  ['circle', { cx: 12, cy: 12, r: 10, strokeWidth: 2 }],
  ['path', { d: 'm9 12 2 2 4-4', strokeWidth: 2 }],
])
