import { FileText } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaPlainDocs = drawPlainIcon('plainDocs', FileText)
