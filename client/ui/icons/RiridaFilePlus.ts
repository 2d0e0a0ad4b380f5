import { FilePlusCorner } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaFilePlus = drawPlainIcon('filePlus', FilePlusCorner)
