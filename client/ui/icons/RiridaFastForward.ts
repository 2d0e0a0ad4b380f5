import { FastForward } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaFastForward = drawPlainIcon('fastForward', FastForward)
