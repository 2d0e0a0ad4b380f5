/*
 * Draws the slash status: a short diagonal rising to the right.
 */
import { drawStatusIcon } from '#client/ui/icons/drawing/drawStatusIcon.ts'
import { pathNode } from '#client/ui/icons/drawing/nodes.ts'

export const RiridaStatusSlash = drawStatusIcon('statusSlash', [pathNode('m8 16 8-8')])
