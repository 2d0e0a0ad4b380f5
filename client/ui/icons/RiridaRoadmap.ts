/*
 * Supplies the roadmap icon, taking its shape from lucide's SquareChartGantt.
 */
import { SquareChartGantt } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaRoadmap = drawPlainIcon('roadmap', SquareChartGantt)
