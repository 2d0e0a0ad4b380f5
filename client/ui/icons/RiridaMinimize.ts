import { Minimize2 } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaMinimize = drawPlainIcon('minimize', Minimize2)
