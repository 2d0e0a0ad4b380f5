import { drawIcon } from '#client/ui/icons/drawing/drawIcon.ts'
import { brushArrow } from '#client/ui/icons/drawing/nodes.ts'

export const RiridaArrowUpRight = drawIcon('arrowUpRight', brushArrow('upRight'))
