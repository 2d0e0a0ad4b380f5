/*
 * Supplies the upload icon from the lucide glyph called Upload.
 */
import { Upload } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaUpload = drawPlainIcon('upload', Upload)
