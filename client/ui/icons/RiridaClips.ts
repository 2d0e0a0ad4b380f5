import { Clapperboard } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaClips = drawPlainIcon('clips', Clapperboard)
