import { PhoneOff } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaPhoneOff = drawPlainIcon('phoneOff', PhoneOff)
