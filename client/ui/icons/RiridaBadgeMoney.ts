import { BadgeDollarSign } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaBadgeMoney = drawPlainIcon('badgeMoney', BadgeDollarSign)
