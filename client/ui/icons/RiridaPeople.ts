import { Users } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaPeople = drawPlainIcon('people', Users)
