import { FolderDown } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaFolderDown = drawPlainIcon('folderDown', FolderDown)
