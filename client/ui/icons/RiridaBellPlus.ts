import { BellPlus } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaBellPlus = drawPlainIcon('bellPlus', BellPlus)
