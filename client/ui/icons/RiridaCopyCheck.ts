import { CopyCheck } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaCopyCheck = drawPlainIcon('copyCheck', CopyCheck)
