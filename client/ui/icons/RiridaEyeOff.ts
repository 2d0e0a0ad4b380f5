import { EyeOff } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaEyeOff = drawPlainIcon('eyeOff', EyeOff)
