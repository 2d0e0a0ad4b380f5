import { Moon } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaMoon = drawPlainIcon('moon', Moon)
