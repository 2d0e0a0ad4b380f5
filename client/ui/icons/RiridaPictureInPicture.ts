import { PictureInPicture2 } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaPictureInPicture = drawPlainIcon('pictureInPicture', PictureInPicture2)
