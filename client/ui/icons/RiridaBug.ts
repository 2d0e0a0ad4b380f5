import { Bug } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaBug = drawPlainIcon('bug', Bug)
