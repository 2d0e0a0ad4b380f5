import { UserRoundCog } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaUserSettings = drawPlainIcon('userSettings', UserRoundCog)
