import { MicSignal } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaPodcast = drawPlainIcon('podcast', MicSignal)
