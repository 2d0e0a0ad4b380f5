import { Network } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaNetwork = drawPlainIcon('network', Network)
