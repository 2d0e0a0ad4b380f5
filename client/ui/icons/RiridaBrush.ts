import { Brush } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaBrush = drawPlainIcon('brush', Brush)
