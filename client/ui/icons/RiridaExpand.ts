import { Maximize2 } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaExpand = drawPlainIcon('expand', Maximize2)
