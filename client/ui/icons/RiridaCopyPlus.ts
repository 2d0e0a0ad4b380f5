import { CopyPlus } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaCopyPlus = drawPlainIcon('copyPlus', CopyPlus)
