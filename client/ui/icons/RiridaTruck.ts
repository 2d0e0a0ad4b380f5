/*
 * Supplies the truck icon from the lucide glyph called Truck.
 */
import { Truck } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaTruck = drawPlainIcon('truck', Truck)
