import { Forward } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaForward = drawPlainIcon('forward', Forward)
