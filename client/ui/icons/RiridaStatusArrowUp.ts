/*
 * Draws the status arrow pointing up, its shaft centred on y 12.
 */
import { drawStatusIcon } from '#client/ui/icons/drawing/drawStatusIcon.ts'
import { pathNode } from '#client/ui/icons/drawing/nodes.ts'

export const RiridaStatusArrowUp = drawStatusIcon('statusArrowUp', [pathNode('M12 17.5v-11m-4 4 4-4 4 4')])
