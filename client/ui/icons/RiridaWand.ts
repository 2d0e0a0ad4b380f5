/*
 * Supplies the wand icon, using lucide's WandSparkles for its shape.
 */
import { WandSparkles } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaWand = drawPlainIcon('wand', WandSparkles)
