import { ListFilter } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaListFilter = drawPlainIcon('listFilter', ListFilter)
