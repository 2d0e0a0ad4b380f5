import { Earth } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaDomain = drawPlainIcon('domain', Earth)
