/*
 * Supplies the wifi icon from the lucide glyph called Wifi.
 */
import { Wifi } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaWifi = drawPlainIcon('wifi', Wifi)
