import { Lock } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaLock = drawPlainIcon('lock', Lock)
