import { BuildingComplex } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaProvider = drawPlainIcon('provider', BuildingComplex)
