import { ListTree } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaListTree = drawPlainIcon('listTree', ListTree)
