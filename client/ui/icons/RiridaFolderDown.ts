import { drawBadgedIcon } from '#client/ui/icons/drawing/drawBadgedIcon.ts'

export const RiridaFolderDown = drawBadgedIcon('folderDown', 'folder', 'down')
