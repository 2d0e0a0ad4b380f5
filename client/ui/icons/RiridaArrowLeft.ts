import { drawIcon } from '#client/ui/icons/drawing/drawIcon.ts'
import { brushArrow } from '#client/ui/icons/drawing/nodes.ts'

export const RiridaArrowLeft = drawIcon('arrowLeft', brushArrow('left'))
