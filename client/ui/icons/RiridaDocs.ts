import { FileText } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaDocs = drawPlainIcon('docs', FileText)
