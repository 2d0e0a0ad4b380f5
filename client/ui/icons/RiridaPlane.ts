import { Plane } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaPlane = drawPlainIcon('plane', Plane)
