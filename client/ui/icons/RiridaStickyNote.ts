/*
 * Supplies the stickyNote icon from the lucide glyph called StickyNote.
 */
import { StickyNote } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaStickyNote = drawPlainIcon('stickyNote', StickyNote)
