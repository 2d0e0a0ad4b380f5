import { Presentation } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaCanvas = drawPlainIcon('canvas', Presentation)
