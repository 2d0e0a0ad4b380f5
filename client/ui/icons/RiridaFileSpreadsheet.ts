import { FileSpreadsheet } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaFileSpreadsheet = drawPlainIcon('fileSpreadsheet', FileSpreadsheet)
