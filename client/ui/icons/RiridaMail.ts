import { Mail } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaMail = drawPlainIcon('mail', Mail)
