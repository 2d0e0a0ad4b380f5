import { ListChecks } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaPlainTasks = drawPlainIcon('plainTasks', ListChecks)
