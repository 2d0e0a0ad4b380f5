import { Activity } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaActivity = drawPlainIcon('activity', Activity)
