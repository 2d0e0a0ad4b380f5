import { ChartNoAxesColumn } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaBarChart = drawPlainIcon('barChart', ChartNoAxesColumn)
