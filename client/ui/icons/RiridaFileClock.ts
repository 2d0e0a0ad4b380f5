import { drawBadgedIcon } from '#client/ui/icons/drawing/drawBadgedIcon.ts'

export const RiridaFileClock = drawBadgedIcon('fileClock', 'file', 'clock')
