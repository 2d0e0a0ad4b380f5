import { ChartPie } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaPieChart = drawPlainIcon('pieChart', ChartPie)
