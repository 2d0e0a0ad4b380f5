import { PhoneMissed } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaPhoneMissed = drawPlainIcon('phoneMissed', PhoneMissed)
