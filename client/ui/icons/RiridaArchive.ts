import { Archive } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaArchive = drawPlainIcon('archive', Archive)
