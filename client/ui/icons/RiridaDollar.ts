import { DollarSign } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaDollar = drawPlainIcon('dollar', DollarSign)
