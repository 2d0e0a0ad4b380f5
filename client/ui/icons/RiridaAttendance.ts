import { ClipboardCheck } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaAttendance = drawPlainIcon('attendance', ClipboardCheck)
