import { Compass } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaCompass = drawPlainIcon('compass', Compass)
