/*
 * Supplies the target icon from the lucide glyph called Target.
 */
import { Target } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaTarget = drawPlainIcon('target', Target)
