import { Lightbulb } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaLightbulb = drawPlainIcon('lightbulb', Lightbulb)
