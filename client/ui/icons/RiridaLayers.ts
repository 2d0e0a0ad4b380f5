import { Layers } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaLayers = drawPlainIcon('layers', Layers)
