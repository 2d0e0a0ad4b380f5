/*
 * Supplies the voice icon, which shows a microphone, lucide's Mic.
 */
import { Mic } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaVoice = drawPlainIcon('voice', Mic)
