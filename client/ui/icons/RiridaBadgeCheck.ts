import { BadgeCheck } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaBadgeCheck = drawPlainIcon('badgeCheck', BadgeCheck)
