import { PanelLeftOpen } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaPanelLeftOpen = drawPlainIcon('panelLeftOpen', PanelLeftOpen)
