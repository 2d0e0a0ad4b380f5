/*
 * Draws the off status: a long diagonal falling from the upper left.
 */
import { drawStatusIcon } from '#client/ui/icons/drawing/drawStatusIcon.ts'
import { pathNode } from '#client/ui/icons/drawing/nodes.ts'

export const RiridaStatusOff = drawStatusIcon('statusOff', [pathNode('m5.3 5.3 13.4 13.4')])
