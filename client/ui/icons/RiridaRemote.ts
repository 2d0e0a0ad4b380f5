import { MonitorUp } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaRemote = drawPlainIcon('remote', MonitorUp)
