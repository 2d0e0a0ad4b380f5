import { ShieldExclamationPoint } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaShieldAlert = drawPlainIcon('shieldAlert', ShieldExclamationPoint)
