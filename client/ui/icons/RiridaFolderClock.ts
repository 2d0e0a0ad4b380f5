import { drawBadgedIcon } from '#client/ui/icons/drawing/drawBadgedIcon.ts'

export const RiridaFolderClock = drawBadgedIcon('folderClock', 'folder', 'clock')
