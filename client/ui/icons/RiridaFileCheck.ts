import { FileCheckCorner } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaFileCheck = drawPlainIcon('fileCheck', FileCheckCorner)
