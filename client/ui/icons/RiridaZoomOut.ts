/*
 * Supplies the zoomOut icon from the lucide glyph called ZoomOut.
 */
import { ZoomOut } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaZoomOut = drawPlainIcon('zoomOut', ZoomOut)
