import { drawIcon } from '#client/ui/icons/drawing/drawIcon.ts'
import { orbitDot, pathNodes } from '#client/ui/icons/drawing/nodes.ts'

export const RiridaChecksAll = drawIcon('checksAll', [
  ...pathNodes('M18 6 7 17l-5-5', 'm22 10-7.5 7.5L13 16'),
  orbitDot(4.5, 5.5),
])
