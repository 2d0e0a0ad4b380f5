import { Pilcrow } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaParagraph = drawPlainIcon('paragraph', Pilcrow)
