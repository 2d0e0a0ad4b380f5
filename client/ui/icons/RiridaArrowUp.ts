import { ArrowUp } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaArrowUp = drawPlainIcon('arrowUp', ArrowUp)
