/*
 * Supplies the templates icon, using lucide's LayoutTemplate for its shape.
 */
import { LayoutTemplate } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaTemplates = drawPlainIcon('templates', LayoutTemplate)
