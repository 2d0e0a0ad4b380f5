import { ListVideo } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaListVideo = drawPlainIcon('listVideo', ListVideo)
