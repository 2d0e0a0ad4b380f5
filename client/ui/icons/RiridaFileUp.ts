import { FileUp } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaFileUp = drawPlainIcon('fileUp', FileUp)
