/*
 * Supplies the share icon, using lucide's Share2 for its shape.
 */
import { Share2 } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaShare = drawPlainIcon('share', Share2)
