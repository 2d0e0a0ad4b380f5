/*
 * Supplies the spaces icon, taking its shape from lucide's PanelsTopLeft.
 */
import { PanelsTopLeft } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaSpaces = drawPlainIcon('spaces', PanelsTopLeft)
