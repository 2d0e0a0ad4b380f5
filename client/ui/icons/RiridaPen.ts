import { PenTool } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaPen = drawPlainIcon('pen', PenTool)
