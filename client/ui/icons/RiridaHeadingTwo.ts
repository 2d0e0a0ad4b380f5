import { Heading2 } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaHeadingTwo = drawPlainIcon('headingTwo', Heading2)
