import { ClipboardList } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaForms = drawPlainIcon('forms', ClipboardList)
