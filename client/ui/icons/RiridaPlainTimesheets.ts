import { Timer } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaPlainTimesheets = drawPlainIcon('plainTimesheets', Timer)
