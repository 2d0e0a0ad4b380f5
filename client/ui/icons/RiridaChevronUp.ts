import { ChevronUp } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaChevronUp = drawPlainIcon('chevronUp', ChevronUp)
