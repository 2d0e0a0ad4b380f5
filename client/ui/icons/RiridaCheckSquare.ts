import { SquareCheck } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaCheckSquare = drawPlainIcon('checkSquare', SquareCheck)
