import { PinOff } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaPinOff = drawPlainIcon('pinOff', PinOff)
