import { BellOff } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaBellOff = drawPlainIcon('bellOff', BellOff)
