/*
 * Supplies the store icon from the lucide glyph called Store.
 */
import { Store } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaStore = drawPlainIcon('store', Store)
