import { TextAlignEnd } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaAlignRight = drawPlainIcon('alignRight', TextAlignEnd)
