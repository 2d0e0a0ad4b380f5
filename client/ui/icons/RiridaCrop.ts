import { Crop } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaCrop = drawPlainIcon('crop', Crop)
