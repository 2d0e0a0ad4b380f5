import { Copy } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaCopy = drawPlainIcon('copy', Copy)
