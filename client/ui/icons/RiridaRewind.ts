/*
 * Supplies the rewind icon from the lucide glyph called Rewind.
 */
import { Rewind } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaRewind = drawPlainIcon('rewind', Rewind)
