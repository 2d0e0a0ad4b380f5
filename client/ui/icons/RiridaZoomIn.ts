/*
 * Supplies the zoomIn icon from the lucide glyph called ZoomIn.
 */
import { ZoomIn } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaZoomIn = drawPlainIcon('zoomIn', ZoomIn)
