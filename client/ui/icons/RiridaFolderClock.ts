import { FolderClock } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaFolderClock = drawPlainIcon('folderClock', FolderClock)
