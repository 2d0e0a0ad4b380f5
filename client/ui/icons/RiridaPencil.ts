import { Pencil } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaPencil = drawPlainIcon('pencil', Pencil)
