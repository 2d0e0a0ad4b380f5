import { RotateCcwClock } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaHistory = drawPlainIcon('history', RotateCcwClock)
