/*
 * Supplies the search icon from the lucide glyph called Search.
 */
import { Search } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaSearch = drawPlainIcon('search', Search)
