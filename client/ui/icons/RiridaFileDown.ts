import { FileDown } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaFileDown = drawPlainIcon('fileDown', FileDown)
