import { Sparkles } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaAi = drawPlainIcon('ai', Sparkles)
