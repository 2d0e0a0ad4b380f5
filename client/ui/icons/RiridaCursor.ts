import { MousePointer } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaCursor = drawPlainIcon('cursor', MousePointer)
