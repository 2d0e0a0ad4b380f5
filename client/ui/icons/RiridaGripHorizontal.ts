import { GripHorizontal } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaGripHorizontal = drawPlainIcon('gripHorizontal', GripHorizontal)
