import { ArrowDown } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaArrowDown = drawPlainIcon('arrowDown', ArrowDown)
