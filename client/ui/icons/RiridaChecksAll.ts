import { CheckCheck } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaChecksAll = drawPlainIcon('checksAll', CheckCheck)
