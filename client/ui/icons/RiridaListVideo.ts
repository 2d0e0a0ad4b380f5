import { drawBadgedIcon } from '#client/ui/icons/drawing/drawBadgedIcon.ts'

export const RiridaListVideo = drawBadgedIcon('listVideo', 'list', 'play')
