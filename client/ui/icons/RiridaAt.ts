import { AtSign } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaAt = drawPlainIcon('at', AtSign)
