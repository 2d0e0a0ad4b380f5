import { Menu } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaMenu = drawPlainIcon('menu', Menu)
