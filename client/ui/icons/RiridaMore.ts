import { Ellipsis } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaMore = drawPlainIcon('more', Ellipsis)
