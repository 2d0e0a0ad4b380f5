import { Paperclip } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaAttachment = drawPlainIcon('attachment', Paperclip)
