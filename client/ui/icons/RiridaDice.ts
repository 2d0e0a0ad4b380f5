import { Dices } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaDice = drawPlainIcon('dice', Dices)
