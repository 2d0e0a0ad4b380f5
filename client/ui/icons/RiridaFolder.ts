import { Folder } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaFolder = drawPlainIcon('folder', Folder)
