import { ChartLine } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaChart = drawPlainIcon('chart', ChartLine)
