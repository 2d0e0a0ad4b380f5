import { UserRoundX } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaUserClose = drawPlainIcon('userClose', UserRoundX)
