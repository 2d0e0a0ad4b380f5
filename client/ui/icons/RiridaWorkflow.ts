/*
 * Supplies the workflow icon from the lucide glyph called Workflow.
 */
import { Workflow } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaWorkflow = drawPlainIcon('workflow', Workflow)
