import { Headset } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaHeadset = drawPlainIcon('headset', Headset)
