import { Hourglass } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaHourglass = drawPlainIcon('hourglass', Hourglass)
