import { Funnel } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaFilter = drawPlainIcon('filter', Funnel)
