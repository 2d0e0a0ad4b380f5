import { Landmark } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaLandmark = drawPlainIcon('landmark', Landmark)
