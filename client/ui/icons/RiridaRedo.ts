/*
 * Supplies the redo icon, using lucide's clockwise arrow, RotateCw.
 */
import { RotateCw } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaRedo = drawPlainIcon('redo', RotateCw)
