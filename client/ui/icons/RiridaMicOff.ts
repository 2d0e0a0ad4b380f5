import { MicOff } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaMicOff = drawPlainIcon('micOff', MicOff)
