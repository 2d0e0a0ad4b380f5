import { MailPlus } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaMailPlus = drawPlainIcon('mailPlus', MailPlus)
