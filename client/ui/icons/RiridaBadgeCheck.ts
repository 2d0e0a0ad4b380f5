import { drawBadgedIcon } from '#client/ui/icons/drawing/drawBadgedIcon.ts'

export const RiridaBadgeCheck = drawBadgedIcon('badgeCheck', 'award', 'check')
