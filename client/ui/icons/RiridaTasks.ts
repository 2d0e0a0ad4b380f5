import { ListChecks } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaTasks = drawPlainIcon('tasks', ListChecks)
