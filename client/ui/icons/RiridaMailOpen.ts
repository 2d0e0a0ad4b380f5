import { MailOpen } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaMailOpen = drawPlainIcon('mailOpen', MailOpen)
