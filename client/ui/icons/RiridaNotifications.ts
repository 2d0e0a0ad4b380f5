import { Bell } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaNotifications = drawPlainIcon('notifications', Bell)
