import { SquarePlus } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaPlusSquare = drawPlainIcon('plusSquare', SquarePlus)
