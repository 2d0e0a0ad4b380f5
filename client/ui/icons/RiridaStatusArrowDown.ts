/*
 * Draws the status arrow pointing down, its shaft centred on y 12.
 */
import { drawStatusIcon } from '#client/ui/icons/drawing/drawStatusIcon.ts'
import { pathNode } from '#client/ui/icons/drawing/nodes.ts'

export const RiridaStatusArrowDown = drawStatusIcon('statusArrowDown', [pathNode('M12 6.5v11m-4-4 4 4 4-4')])
