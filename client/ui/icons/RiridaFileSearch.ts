import { FileSearch } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaFileSearch = drawPlainIcon('fileSearch', FileSearch)
