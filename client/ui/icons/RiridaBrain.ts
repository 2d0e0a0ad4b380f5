import { Brain } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaBrain = drawPlainIcon('brain', Brain)
