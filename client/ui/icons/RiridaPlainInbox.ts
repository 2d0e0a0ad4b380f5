import { Inbox } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaPlainInbox = drawPlainIcon('plainInbox', Inbox)
