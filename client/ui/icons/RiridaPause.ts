import { Pause } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaPause = drawPlainIcon('pause', Pause)
