/*
 * Supplies the warning icon, taking its shape from lucide's TriangleExclamationPoint.
 */
import { TriangleExclamationPoint } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaWarning = drawPlainIcon('warning', TriangleExclamationPoint)
