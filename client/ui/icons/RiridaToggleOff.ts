/*
 * Supplies the toggleOff icon in its left-hand position, lucide's ToggleLeft.
 */
import { ToggleLeft } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaToggleOff = drawPlainIcon('toggleOff', ToggleLeft)
