/*
 * Supplies the repeat icon, using lucide's Repeat2 for its shape.
 */
import { Repeat2 } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaRepeat = drawPlainIcon('repeat', Repeat2)
