/*
 * Supplies the stop icon, using lucide's Square for its shape.
 */
import { Square } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaStop = drawPlainIcon('stop', Square)
