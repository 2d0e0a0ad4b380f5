import { Clock } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaClock = drawPlainIcon('clock', Clock)
