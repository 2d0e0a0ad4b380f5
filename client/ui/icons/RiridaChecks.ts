import { CheckCheck } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaChecks = drawPlainIcon('checks', CheckCheck)
