import { Crown } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaCrown = drawPlainIcon('crown', Crown)
