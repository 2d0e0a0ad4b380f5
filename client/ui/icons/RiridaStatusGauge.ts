/*
 * Draws the gauge status: an arc open below and a needle from (12, 13).
 */
import { drawStatusIcon } from '#client/ui/icons/drawing/drawStatusIcon.ts'
import { pathNode } from '#client/ui/icons/drawing/nodes.ts'

export const RiridaStatusGauge = drawStatusIcon('statusGauge', [pathNode('M6.5 15a5.5 5.5 0 1 1 11 0m-5.5-2 3-4')])
