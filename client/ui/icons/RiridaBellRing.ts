import { BellRing } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaBellRing = drawPlainIcon('bellRing', BellRing)
