import { ArrowRight } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaArrowRight = drawPlainIcon('arrowRight', ArrowRight)
