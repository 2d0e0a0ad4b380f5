import { MapPin } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaLocation = drawPlainIcon('location', MapPin)
