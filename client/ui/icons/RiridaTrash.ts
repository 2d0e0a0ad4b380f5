/*
 * Supplies the trash icon from the lucide glyph called Trash.
 */
import { Trash } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaTrash = drawPlainIcon('trash', Trash)
