import { drawBadgedIcon } from '#client/ui/icons/drawing/drawBadgedIcon.ts'

export const RiridaFolderPlus = drawBadgedIcon('folderPlus', 'folder', 'plus')
