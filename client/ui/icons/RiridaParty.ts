import { PartyPopper } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaParty = drawPlainIcon('party', PartyPopper)
