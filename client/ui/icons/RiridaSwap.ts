/*
 * Supplies the swap icon, using lucide's ArrowLeftRight for its shape.
 */
import { ArrowLeftRight } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaSwap = drawPlainIcon('swap', ArrowLeftRight)
