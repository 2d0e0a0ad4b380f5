import { Video } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaMeet = drawPlainIcon('meet', Video)
