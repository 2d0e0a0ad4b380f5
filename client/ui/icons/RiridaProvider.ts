/*
 * Supplies the provider icon, taking its shape from lucide's Building.
 */
import { Building } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaProvider = drawPlainIcon('provider', Building)
