import { Pin } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaPin = drawPlainIcon('pin', Pin)
