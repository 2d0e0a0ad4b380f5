/*
 * Supplies the toggle icon in its right-hand position, lucide's ToggleRight.
 */
import { ToggleRight } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaToggle = drawPlainIcon('toggle', ToggleRight)
