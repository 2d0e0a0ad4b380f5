import { CircleExclamationPoint } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaAlert = drawPlainIcon('alert', CircleExclamationPoint)
