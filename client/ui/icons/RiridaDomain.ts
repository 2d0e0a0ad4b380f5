import { Globe } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaDomain = drawPlainIcon('domain', Globe)
