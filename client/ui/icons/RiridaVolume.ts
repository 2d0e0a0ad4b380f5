/*
 * Supplies the volume icon, using lucide's Volume2 for its shape.
 */
import { Volume2 } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaVolume = drawPlainIcon('volume', Volume2)
