import { FolderPlus } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaFolderPlus = drawPlainIcon('folderPlus', FolderPlus)
