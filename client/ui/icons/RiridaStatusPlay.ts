/*
 * Draws the play status: a closed triangle with its tip at (16, 12).
 */
import { drawStatusIcon } from '#client/ui/icons/drawing/drawStatusIcon.ts'
import { pathNode } from '#client/ui/icons/drawing/nodes.ts'

export const RiridaStatusPlay = drawStatusIcon('statusPlay', [pathNode('m9 7.5 7 4.5-7 4.5Z')])
