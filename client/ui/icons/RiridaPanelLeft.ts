import { PanelLeft } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaPanelLeft = drawPlainIcon('panelLeft', PanelLeft)
