import { Minus } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaMinus = drawPlainIcon('minus', Minus)
