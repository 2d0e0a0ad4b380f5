import { drawBadgedIcon } from '#client/ui/icons/drawing/drawBadgedIcon.ts'

export const RiridaBellRing = drawBadgedIcon('bellRing', 'bell', 'alert')
