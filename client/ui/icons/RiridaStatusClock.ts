/*
 * Draws the clock status: two hands that meet at the centre, (12, 12).
 */
import { drawStatusIcon } from '#client/ui/icons/drawing/drawStatusIcon.ts'
import { pathNode } from '#client/ui/icons/drawing/nodes.ts'

export const RiridaStatusClock = drawStatusIcon('statusClock', [pathNode('M12 6.5V12l3.5 2')])
