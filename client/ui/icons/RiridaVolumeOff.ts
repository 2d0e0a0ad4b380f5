/*
 * Supplies the volumeOff icon, using lucide's VolumeX for its shape.
 */
import { VolumeX } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaVolumeOff = drawPlainIcon('volumeOff', VolumeX)
