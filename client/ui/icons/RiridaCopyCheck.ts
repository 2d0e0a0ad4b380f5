import { drawBadgedIcon } from '#client/ui/icons/drawing/drawBadgedIcon.ts'

export const RiridaCopyCheck = drawBadgedIcon('copyCheck', 'copy', 'check')
