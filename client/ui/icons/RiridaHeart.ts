import { Heart } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaHeart = drawPlainIcon('heart', Heart)
