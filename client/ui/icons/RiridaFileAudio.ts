import { FileHeadphone } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaFileAudio = drawPlainIcon('fileAudio', FileHeadphone)
