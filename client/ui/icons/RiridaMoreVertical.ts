import { EllipsisVertical } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaMoreVertical = drawPlainIcon('moreVertical', EllipsisVertical)
