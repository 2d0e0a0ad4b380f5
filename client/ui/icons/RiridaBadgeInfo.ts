import { BadgeInfo } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaBadgeInfo = drawPlainIcon('badgeInfo', BadgeInfo)
