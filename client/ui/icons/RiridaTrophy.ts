/*
 * Supplies the trophy icon from the lucide glyph called Trophy.
 */
import { Trophy } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaTrophy = drawPlainIcon('trophy', Trophy)
