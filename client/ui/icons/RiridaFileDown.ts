import { drawBadgedIcon } from '#client/ui/icons/drawing/drawBadgedIcon.ts'

export const RiridaFileDown = drawBadgedIcon('fileDown', 'file', 'down')
