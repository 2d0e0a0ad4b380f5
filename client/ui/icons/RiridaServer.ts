/*
 * Supplies the server icon from the lucide glyph called Server.
 */
import { Server } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaServer = drawPlainIcon('server', Server)
