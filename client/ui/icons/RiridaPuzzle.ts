/*
 * Supplies the puzzle icon from the lucide glyph called Puzzle.
 */
import { Puzzle } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaPuzzle = drawPlainIcon('puzzle', Puzzle)
