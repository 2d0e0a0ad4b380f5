import { drawBadgedIcon } from '#client/ui/icons/drawing/drawBadgedIcon.ts'

export const RiridaFileQuestion = drawBadgedIcon('fileQuestion', 'file', 'question')
