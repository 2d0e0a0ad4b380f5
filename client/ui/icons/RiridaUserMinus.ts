import { UserMinus } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaUserMinus = drawPlainIcon('userMinus', UserMinus)
