/*
 * Supplies the switchCamera icon from the lucide glyph called SwitchCamera.
 */
import { SwitchCamera } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaSwitchCamera = drawPlainIcon('switchCamera', SwitchCamera)
