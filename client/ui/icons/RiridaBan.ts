import { Ban } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaBan = drawPlainIcon('ban', Ban)
