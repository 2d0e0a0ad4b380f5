import { LetterB } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaBold = drawPlainIcon('bold', LetterB)
