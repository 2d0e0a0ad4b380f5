import { Calculator } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaCalculator = drawPlainIcon('calculator', Calculator)
