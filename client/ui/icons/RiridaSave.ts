/*
 * Supplies the save icon from the lucide glyph called Save.
 */
import { Save } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaSave = drawPlainIcon('save', Save)
