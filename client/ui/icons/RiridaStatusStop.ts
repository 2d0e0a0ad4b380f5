/*
 * Draws the stop status: an 8-unit square centred on (12, 12).
 */
import { drawStatusIcon } from '#client/ui/icons/drawing/drawStatusIcon.ts'
import { rectNode } from '#client/ui/icons/drawing/nodes.ts'

export const RiridaStatusStop = drawStatusIcon('statusStop', [rectNode(8, 8, 8, 8, 1)])
