import { Headphones } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaHeadphones = drawPlainIcon('headphones', Headphones)
