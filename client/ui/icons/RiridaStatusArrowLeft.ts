/*
 * Draws the status arrow pointing left, its shaft centred on x 12.
 */
import { drawStatusIcon } from '#client/ui/icons/drawing/drawStatusIcon.ts'
import { pathNode } from '#client/ui/icons/drawing/nodes.ts'

export const RiridaStatusArrowLeft = drawStatusIcon('statusArrowLeft', [pathNode('M17.5 12h-11m4-4-4 4 4 4')])
