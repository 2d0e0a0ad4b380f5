import { UserPlus } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaUserPlus = drawPlainIcon('userPlus', UserPlus)
