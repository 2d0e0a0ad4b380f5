import { HardDrive } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaHardDrive = drawPlainIcon('hardDrive', HardDrive)
