import { MessageSquarePlus } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaMessagePlus = drawPlainIcon('messagePlus', MessageSquarePlus)
