import { AlarmClock } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaAlarm = drawPlainIcon('alarm', AlarmClock)
