import { Plug } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaPlug = drawPlainIcon('plug', Plug)
