import { FolderKanban } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaFolderKanban = drawPlainIcon('folderKanban', FolderKanban)
