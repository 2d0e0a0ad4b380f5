import { Hand } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaHand = drawPlainIcon('hand', Hand)
