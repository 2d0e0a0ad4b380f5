/*
 * Supplies the table icon from the lucide glyph called Table.
 */
import { Table } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaTable = drawPlainIcon('table', Table)
