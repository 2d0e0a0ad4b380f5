import { Plus } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaPlus = drawPlainIcon('plus', Plus)
