import { drawIcon } from '#client/ui/icons/drawing/drawIcon.ts'
import { brushChevron } from '#client/ui/icons/drawing/nodes.ts'

export const RiridaChevronUp = drawIcon('chevronUp', brushChevron('up'))
