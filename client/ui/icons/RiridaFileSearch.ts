import { drawBadgedIcon } from '#client/ui/icons/drawing/drawBadgedIcon.ts'

export const RiridaFileSearch = drawBadgedIcon('fileSearch', 'file', 'search')
