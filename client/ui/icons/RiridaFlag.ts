import { Flag } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaFlag = drawPlainIcon('flag', Flag)
