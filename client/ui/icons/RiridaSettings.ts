/*
 * Supplies the settings icon from lucide's Settings; the sliders icon uses Settings2.
 */
import { Settings } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaSettings = drawPlainIcon('settings', Settings)
