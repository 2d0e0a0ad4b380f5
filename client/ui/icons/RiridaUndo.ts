/*
 * Supplies the undo icon, using lucide's counterclockwise arrow, RotateCcw.
 */
import { RotateCcw } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaUndo = drawPlainIcon('undo', RotateCcw)
