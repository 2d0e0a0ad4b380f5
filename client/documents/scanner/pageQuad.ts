/** A place in a picture, as a share of its width and height: from the top left corner, 0 to 1. */
export interface PicturePoint {
  x: number
  y: number
}

/** The corners of a page in a picture: top left, top right, bottom right, bottom left. */
export type PageQuad = [PicturePoint, PicturePoint, PicturePoint, PicturePoint]

export const fullFrame = (): PageQuad => [
  { x: 0, y: 0 },
  { x: 1, y: 0 },
  { x: 1, y: 1 },
  { x: 0, y: 1 },
]

/** How a page looks. */
export interface ScanSettings {
  filter: 'enhanced' | 'gray' | 'bw' | 'color'
  brightness: number
  contrast: number
  /** Quarter turns, clockwise. */
  rotation: number
}

const SHORTEST_SIDE = 0.025
const SMALLEST_AREA = 0.015
const SMALLEST_TURN = 0.0001

const isShare = (value: unknown) => typeof value === 'number' && value >= 0 && value <= 1

/** Whether a page can be cut out along these corners: they go round it clockwise, and it is not too small. */
export function isValidPageQuad(corners: unknown): corners is PageQuad {
  if (!Array.isArray(corners) || corners.length !== 4) return false
  const points = corners as (Partial<PicturePoint> | null)[]
  if (!points.every(point => isShare(point?.x) && isShare(point?.y))) return false
  const quad = corners as PageQuad
  let area = 0
  for (const [at, one] of quad.entries()) {
    const next = quad[(at + 1) % 4]!
    const after = quad[(at + 2) % 4]!
    const turn = (next.x - one.x) * (after.y - next.y) - (next.y - one.y) * (after.x - next.x)
    if (turn <= SMALLEST_TURN || Math.hypot(next.x - one.x, next.y - one.y) < SHORTEST_SIDE) return false
    area += (one.x * next.y - next.x * one.y) / 2
  }
  return area > SMALLEST_AREA
}
