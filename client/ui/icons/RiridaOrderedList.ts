import { ListOrdered } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaOrderedList = drawPlainIcon('orderedList', ListOrdered)
