import { FileClock } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaFileClock = drawPlainIcon('fileClock', FileClock)
