import { ArchiveArrowUp } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaArchiveRestore = drawPlainIcon('archiveRestore', ArchiveArrowUp)
