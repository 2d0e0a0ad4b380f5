import { drawBadgedIcon } from '#client/ui/icons/drawing/drawBadgedIcon.ts'

export const RiridaFileCheck = drawBadgedIcon('fileCheck', 'file', 'check')
