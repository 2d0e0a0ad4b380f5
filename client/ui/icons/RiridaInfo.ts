import { Info } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaInfo = drawPlainIcon('info', Info)
