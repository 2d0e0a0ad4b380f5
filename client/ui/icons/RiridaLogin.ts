import { LogIn } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaLogin = drawPlainIcon('login', LogIn)
