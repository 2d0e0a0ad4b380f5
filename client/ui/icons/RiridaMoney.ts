import { Banknote } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaMoney = drawPlainIcon('money', Banknote)
