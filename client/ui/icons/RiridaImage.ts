import { Image } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaImage = drawPlainIcon('image', Image)
