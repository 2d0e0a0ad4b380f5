import { drawIcon } from '#client/ui/icons/drawing/drawIcon.ts'
import { brushArrow } from '#client/ui/icons/drawing/nodes.ts'

export const RiridaArrowDown = drawIcon('arrowDown', brushArrow('down'))
