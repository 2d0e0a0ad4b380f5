/*
 * Supplies the user icon from the lucide glyph called User.
 */
import { User } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaUser = drawPlainIcon('user', User)
