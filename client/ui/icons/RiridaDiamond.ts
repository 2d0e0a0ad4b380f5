import { Diamond } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaDiamond = drawPlainIcon('diamond', Diamond)
