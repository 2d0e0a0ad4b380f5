/*
 * Supplies the videoOff icon from the lucide glyph called VideoOff.
 */
import { VideoOff } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaVideoOff = drawPlainIcon('videoOff', VideoOff)
