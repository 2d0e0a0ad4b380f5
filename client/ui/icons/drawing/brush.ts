/*
 * Turns points with optional width factors into one closed outline. It samples a Catmull-Rom curve
 * through them, shifts the samples to both sides, and joins the two sides with arcs.
 */
import type { BrushPoint } from '#client/ui/icons/drawing/nodes.ts'
import { round } from '#client/ui/icons/drawing/sketchPath.ts'

const SAMPLES = 8

/** The outline of a stroke whose width varies along a smooth curve through the points. */
export function brushStrokePath(points: readonly BrushPoint[], width = 2) {
  const samples: [x: number, y: number, width: number][] = []
  for (let at = 0; at < points.length - 1; at++) {
    const from = points[at]!
    const to = points[at + 1]!
    // The first and last points lack a neighbour, so they stand in for it.
    const before = points[at - 1] ?? from
    const after = points[at + 2] ?? to
    const along = (axis: 0 | 1, t: number) => {
      const [p0, p1, p2, p3] = [before[axis], from[axis], to[axis], after[axis]]
      return (
        0.5 * (2 * p1 + (p2 - p0) * t + (2 * p0 - 5 * p1 + 4 * p2 - p3) * t ** 2 + (3 * p1 - p0 - 3 * p2 + p3) * t ** 3)
      )
    }
    for (let step = 0; step < SAMPLES; step++) {
      // Stops at 7/8, because the next segment starts on the shared point; the very last point is
      // added after the loop.
      const t = step / SAMPLES
      const [start, end] = [from[2] ?? 1, to[2] ?? 1]
      samples.push([along(0, t), along(1, t), start + (end - start) * t * t * (3 - 2 * t)])
    }
  }
  const last = points.at(-1)!
  samples.push([last[0], last[1], last[2] ?? 1])

  const side = (sign: 1 | -1) =>
    samples.map(([x, y, factor], at) => {
      const before = samples[at - 1] ?? samples[at]!
      const after = samples[at + 1] ?? samples[at]!
      const [dx, dy] = [after[0] - before[0], after[1] - before[1]]
      // Dividing by the length makes the shift half the stroke's width; the 1 avoids dividing by
      // zero when neighbours coincide.
      const reach = (sign * width * factor) / 2 / (Math.hypot(dx, dy) || 1)
      return `${round(x - dy * reach)} ${round(y + dx * reach)}`
    })
  const end = (factor: number) => `A${round((width * factor) / 2)} ${round((width * factor) / 2)} 0 0 0 `
  // One side is reversed so that the outline runs out and back without crossing over.
  const [there, back] = [side(1), side(-1).reverse()]
  return `M${there.join('L')}${end(samples.at(-1)![2])}${back.join('L')}${end(samples[0]![2])}${there[0]}Z`
}
