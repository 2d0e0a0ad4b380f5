import { BookOpen } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaBook = drawPlainIcon('book', BookOpen)
