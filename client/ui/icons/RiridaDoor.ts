import { DoorOpen } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaDoor = drawPlainIcon('door', DoorOpen)
