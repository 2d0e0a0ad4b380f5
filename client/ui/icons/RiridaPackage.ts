import { Package } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaPackage = drawPlainIcon('package', Package)
