import { LogOut } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaLogout = drawPlainIcon('logout', LogOut)
