import { ChartColumn } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaDashboard = drawPlainIcon('dashboard', ChartColumn)
