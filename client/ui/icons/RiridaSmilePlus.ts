/*
 * Supplies the smilePlus icon, taking its shape from lucide's FaceSlightlySmilingPlus.
 */
import { FaceSlightlySmilingPlus } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaSmilePlus = drawPlainIcon('smilePlus', FaceSlightlySmilingPlus)
