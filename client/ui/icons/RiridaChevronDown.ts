import { ChevronDown } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaChevronDown = drawPlainIcon('chevronDown', ChevronDown)
