/*
 * Supplies the screenShare icon from the lucide glyph called ScreenShare.
 */
import { ScreenShare } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaScreenShare = drawPlainIcon('screenShare', ScreenShare)
