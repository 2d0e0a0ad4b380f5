/*
 * Supplies the unlink icon from the lucide glyph called Unlink.
 */
import { Unlink } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaUnlink = drawPlainIcon('unlink', Unlink)
