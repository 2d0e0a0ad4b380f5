import { Calendar } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaPlainCalendar = drawPlainIcon('plainCalendar', Calendar)
