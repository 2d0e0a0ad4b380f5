import type { SVGAttributes } from 'react'
import { brushStrokePath } from '#client/ui/icons/drawing/brush.ts'

// Drawings are written with these on a grid of 24 by 24, origin at the top left. A later node paints over an earlier one.

/** x, y, and how wide the brush lies there. */
export type BrushPoint = readonly [x: number, y: number, width?: number]

interface NodeAttributes extends Pick<
  SVGAttributes<SVGElement>,
  'd' | 'fill' | 'fillOpacity' | 'stroke' | 'strokeDasharray' | 'transform' | 'className'
> {
  cx?: number
  cy?: number
  r?: number
  x?: number
  y?: number
  width?: number
  height?: number
  rx?: number
  strokeWidth?: number
  'data-layer'?: 'tone' | 'orbit' | 'status-ring'
  'data-stroke'?: 'handwritten'
}

/** A brush stroke keeps its points, so that it can be drawn again for another width. */
export type DrawingNode = readonly [
  kind: 'path' | 'circle' | 'rect',
  attributes: NodeAttributes,
  brush?: { points: readonly BrushPoint[] },
]

export type Drawing = readonly DrawingNode[]

export const pathNode = (d: string): DrawingNode => ['path', { d }]
export const pathNodes = (...paths: string[]): DrawingNode[] => paths.map(pathNode)
export const circleNode = (cx: number, cy: number, r: number): DrawingNode => ['circle', { cx, cy, r }]
export const rectNode = (x: number, y: number, width: number, height: number, rx = 3): DrawingNode => [
  'rect',
  { x, y, width, height, rx },
]
export const filledDot = (cx: number, cy: number, r = 1): DrawingNode => [
  'circle',
  { cx, cy, r, fill: 'currentColor', stroke: 'none' },
]

/** A faint silhouette under the lines. */
export const toneLayer = (d: string): DrawingNode => [
  'path',
  { d, fill: 'currentColor', fillOpacity: 0.13, stroke: 'none', 'data-layer': 'tone' },
]

/** The ember in the open corner of an app icon. */
export const orbitDot = (cx = 19.5, cy = 4.5, r = 1.6): DrawingNode => [
  'circle',
  {
    cx,
    cy,
    r: Math.min(r, 1.6),
    fill: 'var(--ririda-icon-accent, currentColor)',
    stroke: 'none',
    'data-layer': 'orbit',
  },
]

const brushStroke = (points: readonly BrushPoint[], transform: string): DrawingNode => [
  'path',
  {
    d: brushStrokePath(points),
    transform: transform || undefined,
    fill: 'currentColor',
    stroke: 'none',
    'data-stroke': 'handwritten',
  },
  { points },
]

const angles = { right: 0, down: 90, left: 180, up: -90, upRight: -45 }
type Direction = keyof typeof angles

/** Strokes that were drawn pointing right, turned round the middle of the grid. */
function brushStrokes(
  strokes: readonly (readonly BrushPoint[])[],
  direction: Direction,
  { scale = 1, x = 0, y = 0 } = {},
) {
  const transform = [
    (x || y) && `translate(${x} ${y})`,
    scale !== 1 && `scale(${scale})`,
    angles[direction] && `rotate(${angles[direction]} 12 12)`,
  ]
    .filter(Boolean)
    .join(' ')
  return strokes.map(points => brushStroke(points, transform))
}

// x, y and width of strokes that point right
// oxfmt-ignore
const shaft: BrushPoint[] = [[4, 13.2, 0.65], [8, 13.6, 1.05], [14, 12.6, 1.2], [20, 12, 0.8]]
// oxfmt-ignore
const head: BrushPoint[] = [[14.5, 6.5, 0.65], [17, 9.5, 0.9], [20, 12, 1.1], [17, 14.5, 0.9], [14.5, 17.5, 0.6]]
// oxfmt-ignore
const chevron: BrushPoint[] = [[9, 5.5, 0.6], [12, 9, 1], [15.5, 12, 1.15], [12, 15, 0.95], [9, 18.5, 0.6]]

export const brushArrow = (direction: Direction, options?: Parameters<typeof brushStrokes>[2]) =>
  brushStrokes([shaft, head], direction, options)
export const brushChevron = (direction: Direction, options?: Parameters<typeof brushStrokes>[2]) =>
  brushStrokes([chevron], direction, options)
