import { Handshake } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaHandshake = drawPlainIcon('handshake', Handshake)
