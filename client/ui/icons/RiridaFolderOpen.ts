import { FolderOpen } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaFolderOpen = drawPlainIcon('folderOpen', FolderOpen)
