import { Eraser } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaEraser = drawPlainIcon('eraser', Eraser)
