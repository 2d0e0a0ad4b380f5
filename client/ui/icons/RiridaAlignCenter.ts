import { TextAlignCenter } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaAlignCenter = drawPlainIcon('alignCenter', TextAlignCenter)
