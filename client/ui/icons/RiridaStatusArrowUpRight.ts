/*
 * Draws a status arrow rising from (8, 16) to its corner at (16, 8).
 */
import { drawStatusIcon } from '#client/ui/icons/drawing/drawStatusIcon.ts'
import { pathNode } from '#client/ui/icons/drawing/nodes.ts'

export const RiridaStatusArrowUpRight = drawStatusIcon('statusArrowUpRight', [pathNode('m8 16 8-8m-8 0h8v8')])
