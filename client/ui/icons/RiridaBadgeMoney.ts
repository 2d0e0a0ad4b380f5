import { drawBadgedIcon } from '#client/ui/icons/drawing/drawBadgedIcon.ts'

export const RiridaBadgeMoney = drawBadgedIcon('badgeMoney', 'award', 'coin')
