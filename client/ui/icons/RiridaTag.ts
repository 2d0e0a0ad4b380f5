/*
 * Supplies the tag icon from the lucide glyph called Tag.
 */
import { Tag } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaTag = drawPlainIcon('tag', Tag)
