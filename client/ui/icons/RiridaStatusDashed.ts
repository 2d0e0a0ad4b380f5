/*
 * Draws a status without inner marks, passing dashedRing as third argument.
 */
import { dashedRing, drawStatusIcon } from '#client/ui/icons/drawing/drawStatusIcon.ts'

export const RiridaStatusDashed = drawStatusIcon('statusDashed', [], dashedRing)
