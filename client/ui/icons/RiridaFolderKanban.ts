import { drawBadgedIcon } from '#client/ui/icons/drawing/drawBadgedIcon.ts'

export const RiridaFolderKanban = drawBadgedIcon('folderKanban', 'folder', 'board')
