import { Download } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaDownload = drawPlainIcon('download', Download)
