import { Gauge } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaGauge = drawPlainIcon('gauge', Gauge)
