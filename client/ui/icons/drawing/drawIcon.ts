import type { IconNode } from 'lucide'
import { applySketchStyle } from '#client/ui/icons/drawing/applySketchStyle.ts'
import { createIconComponent } from '#client/ui/icons/drawing/createIconComponent.tsx'
import type { Drawing, DrawingNode } from '#client/ui/icons/drawing/nodes.ts'

/** The open set writes numbers as text, and has a few more kinds of lines. */
function fromOpenSet([kind, attributes]: IconNode[number]): DrawingNode {
  const { points, ...others } = attributes
  const value = (name: string) => Number(others[name] ?? 0)
  if (kind === 'line') return ['path', { d: `M${value('x1')} ${value('y1')}L${value('x2')} ${value('y2')}` }]
  if (kind === 'polyline') return ['path', { d: `M${points}` }]
  if (kind === 'polygon') return ['path', { d: `M${points}Z` }]
  if (kind === 'ellipse') {
    const [cx, cy, rx, ry] = [value('cx'), value('cy'), value('rx'), value('ry')]
    return ['path', { d: `M${cx - rx} ${cy}a${rx} ${ry} 0 1 0 ${2 * rx} 0a${rx} ${ry} 0 1 0 ${-2 * rx} 0` }]
  }
  const numbers = Object.entries(others).map(([name, text]) => [name, Number.isNaN(Number(text)) ? text : Number(text)])
  return [kind as DrawingNode[0], Object.fromEntries(numbers)]
}

/** An icon in the product's own hand. */
export const drawIcon = (name: string, drawing: Drawing) =>
  createIconComponent(name, () => applySketchStyle(name, drawing))

/** An icon whose shape comes from the open set. */
export const drawPlainIcon = (name: string, shape: IconNode) =>
  createIconComponent(name, () => applySketchStyle(name, shape.map(fromOpenSet)))
