import { Laptop } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaLaptop = drawPlainIcon('laptop', Laptop)
