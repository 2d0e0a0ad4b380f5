import { Flame } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaFlame = drawPlainIcon('flame', Flame)
