import { Video } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaPlainMeet = drawPlainIcon('plainMeet', Video)
