import { Mountain } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaMountain = drawPlainIcon('mountain', Mountain)
