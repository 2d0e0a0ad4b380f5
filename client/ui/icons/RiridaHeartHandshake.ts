import { HeartHandshake } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaHeartHandshake = drawPlainIcon('heartHandshake', HeartHandshake)
