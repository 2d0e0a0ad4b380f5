import { Clock3 } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaMessageSending = drawPlainIcon('messageSending', Clock3)
