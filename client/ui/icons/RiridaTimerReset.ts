/*
 * Supplies the timerReset icon from the lucide glyph called TimerReset.
 */
import { TimerReset } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaTimerReset = drawPlainIcon('timerReset', TimerReset)
