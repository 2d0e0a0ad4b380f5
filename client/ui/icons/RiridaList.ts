import { LayoutList } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaList = drawPlainIcon('list', LayoutList)
