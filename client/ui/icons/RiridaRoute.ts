/*
 * Supplies the route icon from the lucide glyph called Route.
 */
import { Route } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaRoute = drawPlainIcon('route', Route)
