import { UserCheck } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaUserCheck = drawPlainIcon('userCheck', UserCheck)
