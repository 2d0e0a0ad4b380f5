/*
 * Draws a stopwatch: a full tone disc, an outline open at the upper right, and hands meeting at
 * (12, 13).
 */
import { drawIcon } from '#client/ui/icons/drawing/drawIcon.ts'
import { orbitDot, pathNode, toneLayer } from '#client/ui/icons/drawing/nodes.ts'

export const RiridaTimesheets = drawIcon('timesheets', [
  toneLayer('M12 5.5a7.5 7.5 0 1 1 0 15 7.5 7.5 0 0 1 0-15Z'),
  pathNode('M14 5.8a7.5 7.5 0 1 0 5.1 4.8'),
  pathNode('M12 9v4l2.8 1.6'),
  pathNode('M9.5 2.5h4'),
  orbitDot(),
])
