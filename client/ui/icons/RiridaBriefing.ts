import { Sunrise } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaBriefing = drawPlainIcon('briefing', Sunrise)
