import { ChevronRight } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaChevronRight = drawPlainIcon('chevronRight', ChevronRight)
