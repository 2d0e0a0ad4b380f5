import { Eye } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaEye = drawPlainIcon('eye', Eye)
