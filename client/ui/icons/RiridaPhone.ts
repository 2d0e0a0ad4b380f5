import { Phone } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaPhone = drawPlainIcon('phone', Phone)
