import { drawIcon } from '#client/ui/icons/drawing/drawIcon.ts'
import { brushChevron } from '#client/ui/icons/drawing/nodes.ts'

export const RiridaChevronsUpDown = drawIcon('chevronsUpDown', [
  ...brushChevron('up', { scale: 0.85, x: 1.8, y: -3 }),
  ...brushChevron('down', { scale: 0.85, x: 1.8, y: 6.6 }),
])
