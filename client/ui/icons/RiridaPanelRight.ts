import { PanelRight } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaPanelRight = drawPlainIcon('panelRight', PanelRight)
