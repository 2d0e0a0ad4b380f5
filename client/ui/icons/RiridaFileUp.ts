import { drawBadgedIcon } from '#client/ui/icons/drawing/drawBadgedIcon.ts'

export const RiridaFileUp = drawBadgedIcon('fileUp', 'file', 'up')
