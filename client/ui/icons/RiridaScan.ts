/*
 * Supplies the scan icon, using lucide's ScanLine for its shape.
 */
import { ScanLine } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaScan = drawPlainIcon('scan', ScanLine)
