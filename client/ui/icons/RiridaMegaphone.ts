import { Megaphone } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaMegaphone = drawPlainIcon('megaphone', Megaphone)
