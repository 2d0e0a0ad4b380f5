import { ShieldBan } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaShieldBan = drawPlainIcon('shieldBan', ShieldBan)
