import { Cloud } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaCloud = drawPlainIcon('cloud', Cloud)
