/*
 * Supplies the smile icon, taking its shape from lucide's FaceSlightlySmiling.
 */
import { FaceSlightlySmiling } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaSmile = drawPlainIcon('smile', FaceSlightlySmiling)
