import { Leaf } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaLeaf = drawPlainIcon('leaf', Leaf)
