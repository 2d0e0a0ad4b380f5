import { GripVertical } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaGrip = drawPlainIcon('grip', GripVertical)
