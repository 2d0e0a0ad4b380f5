/*
 * Supplies the rocket icon from the lucide glyph called Rocket.
 */
import { Rocket } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaRocket = drawPlainIcon('rocket', Rocket)
