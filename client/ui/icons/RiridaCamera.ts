import { Camera } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaCamera = drawPlainIcon('camera', Camera)
