import { ArrowUpRight } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaArrowUpRight = drawPlainIcon('arrowUpRight', ArrowUpRight)
