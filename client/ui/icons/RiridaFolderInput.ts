import { drawBadgedIcon } from '#client/ui/icons/drawing/drawBadgedIcon.ts'

export const RiridaFolderInput = drawBadgedIcon('folderInput', 'folder', 'right')
