import { drawBadgedIcon } from '#client/ui/icons/drawing/drawBadgedIcon.ts'

export const RiridaBadgeInfo = drawBadgedIcon('badgeInfo', 'award', 'alert')
