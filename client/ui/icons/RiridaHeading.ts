import { Heading1 } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaHeading = drawPlainIcon('heading', Heading1)
