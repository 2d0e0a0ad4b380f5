import { Cable } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaCable = drawPlainIcon('cable', Cable)
