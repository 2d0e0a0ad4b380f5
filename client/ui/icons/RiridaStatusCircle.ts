/*
 * Passes no inner marks, so the status drawing has nothing added inside.
 */
import { drawStatusIcon } from '#client/ui/icons/drawing/drawStatusIcon.ts'

export const RiridaStatusCircle = drawStatusIcon('statusCircle', [])
