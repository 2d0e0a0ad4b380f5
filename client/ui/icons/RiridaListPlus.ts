import { ListPlus } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaListPlus = drawPlainIcon('listPlus', ListPlus)
