/*
 * Supplies the waves icon, using lucide's WavesHorizontal for its shape.
 */
import { WavesHorizontal } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaWaves = drawPlainIcon('waves', WavesHorizontal)
