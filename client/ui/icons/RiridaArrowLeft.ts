import { ArrowLeft } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaArrowLeft = drawPlainIcon('arrowLeft', ArrowLeft)
