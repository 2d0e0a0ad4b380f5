/*
 * Supplies the wifiOff icon from the lucide glyph called WifiOff.
 */
import { WifiOff } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaWifiOff = drawPlainIcon('wifiOff', WifiOff)
