import { Users } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaPlainPeople = drawPlainIcon('plainPeople', Users)
