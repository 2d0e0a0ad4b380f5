import { ChevronLeft } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaChevronLeft = drawPlainIcon('chevronLeft', ChevronLeft)
