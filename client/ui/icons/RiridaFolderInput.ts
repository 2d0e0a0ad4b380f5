import { FolderInput } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaFolderInput = drawPlainIcon('folderInput', FolderInput)
