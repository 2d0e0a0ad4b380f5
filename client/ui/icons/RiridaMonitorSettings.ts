import { MonitorCog } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaMonitorSettings = drawPlainIcon('monitorSettings', MonitorCog)
