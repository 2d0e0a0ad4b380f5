import { Coffee } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaCoffee = drawPlainIcon('coffee', Coffee)
