import { Factory } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaFactory = drawPlainIcon('factory', Factory)
