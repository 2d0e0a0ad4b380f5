import { PanelLeftClose } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaPanelLeftClose = drawPlainIcon('panelLeftClose', PanelLeftClose)
