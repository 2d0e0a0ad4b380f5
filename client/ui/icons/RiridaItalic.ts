import { Italic } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaItalic = drawPlainIcon('italic', Italic)
