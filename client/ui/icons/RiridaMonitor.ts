import { Monitor } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaMonitor = drawPlainIcon('monitor', Monitor)
