import { Columns3 } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaBoard = drawPlainIcon('board', Columns3)
