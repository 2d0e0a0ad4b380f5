/*
 * Draws the close status: two diagonals that cross at the centre, (12, 12).
 */
import { drawStatusIcon } from '#client/ui/icons/drawing/drawStatusIcon.ts'
import { pathNode } from '#client/ui/icons/drawing/nodes.ts'

export const RiridaStatusClose = drawStatusIcon('statusClose', [pathNode('m8 8 8 8m0-8-8 8')])
