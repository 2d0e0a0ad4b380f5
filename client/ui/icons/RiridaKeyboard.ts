import { Keyboard } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaKeyboard = drawPlainIcon('keyboard', Keyboard)
