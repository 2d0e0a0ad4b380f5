import { LinkHorizontal } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaLink = drawPlainIcon('link', LinkHorizontal)
