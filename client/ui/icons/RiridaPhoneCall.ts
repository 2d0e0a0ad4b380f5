import { PhoneCall } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaPhoneCall = drawPlainIcon('phoneCall', PhoneCall)
