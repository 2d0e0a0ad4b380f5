import { TextAlignStart } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaAlignLeft = drawPlainIcon('alignLeft', TextAlignStart)
