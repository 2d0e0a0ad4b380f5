/*
 * Restyles a drawing node by node. Brushed and unstroked nodes pass through unchanged, and the
 * status ring gets a fixed width. Rects become sketched paths, and paths are bent unless they
 * carry a class or belong to an exact icon.
 */
import type { Drawing, DrawingNode } from '#client/ui/icons/drawing/nodes.ts'
import { sketchPath, sketchRectPath } from '#client/ui/icons/drawing/sketchPath.ts'

const widths = [1.7, 2.15, 1.85]

/** Ticks stay exact: a bent one looks like a mistake. */
const exact = new Set(['check', 'checks', 'checksAll', 'statusCheck', 'statusClosed'])

const twoDecimals = (value: number) => Math.round(value * 100) / 100

/** Draws plain geometry as a hand would: lines bend a little, and not all are equally wide. */
export function applySketchStyle(name: string, drawing: Drawing): DrawingNode[] {
  const isStatus = name.startsWith('status')
  let strokes = 0
  return drawing.flatMap((node): DrawingNode[] => {
    const [kind, attributes, brush] = node
    if (brush || attributes.stroke === 'none') return [node]
    if (attributes['data-layer'] === 'status-ring') return [[kind, { ...attributes, strokeWidth: 1.65 }]]

    // The counter moves on only for nodes without a width in non-status icons, so their widths run
    // 1.7, 2.15, 1.85, 1.7.
    const strokeWidth = attributes.strokeWidth ?? (isStatus ? 2.1 : widths[strokes++ % widths.length]!)
    if (kind === 'rect') {
      const { x = 0, y = 0, width = 0, height = 0, rx, ...others } = attributes
      return [['path', { ...others, d: sketchRectPath(x, y, width, height, rx), strokeWidth }]]
    }
    if (kind !== 'path' || attributes.className || exact.has(name)) return [[kind, { ...attributes, strokeWidth }]]

    const parts = sketchPath(attributes.d!, isStatus ? 0.018 : 0.045)
    if (isStatus) return [['path', { ...attributes, d: parts.join(''), strokeWidth }]]
    // The first part keeps the node's width and later ones alternate: from 1.7, the second gets
    // 1.39 and the third 1.9.
    return parts.map((d, part) => [
      'path',
      { ...attributes, d, strokeWidth: part ? twoDecimals(strokeWidth * (part % 2 ? 0.82 : 1.12)) : strokeWidth },
    ])
  })
}
