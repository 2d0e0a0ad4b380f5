import type { PageQuad, PicturePoint } from '#client/documents/scanner/pageQuad.ts'

interface Pixels {
  data: ArrayLike<number>
  width: number
  height: number
}

const SAMPLES = 40
/** What lies nearer to a corner may be folded or rounded. */
const LEFT_OUT = 0.06
/** The line that was found runs so near to the edge, as a share of the longer side. */
const NEARNESS = 0.006
/** Colours on both sides of an edge differ by so much, of 255, and by so much where it is plain to see. */
const WEAK_EDGE = 12
const PLAIN_EDGE = 64

/**
 * How far the sides of a page are edges in the picture, too, each from 0 to 1: the least of the four, all of them on average, and
 * how plain they are.
 */
export function measureEdges({ data, width, height }: Pixels, corners: PageQuad) {
  const reach = Math.max(2, Math.round(Math.max(width, height) * NEARNESS))
  const colourAt = (x: number, y: number) => {
    const column = Math.min(width - 1, Math.max(0, Math.round(x)))
    const row = Math.min(height - 1, Math.max(0, Math.round(y)))
    return (row * width + column) * 4
  }
  const place = ({ x, y }: PicturePoint) => ({ x: x * (width - 1), y: y * (height - 1) })

  const sides = corners.map((corner, at) => {
    const [from, to] = [place(corner), place(corners[(at + 1) % 4]!)]
    const length = Math.hypot(to.x - from.x, to.y - from.y) || 1
    const across = { x: -(to.y - from.y) / length, y: (to.x - from.x) / length }
    let found = 0
    let strength = 0
    for (let sample = 0; sample < SAMPLES; sample++) {
      const share = LEFT_OUT + ((1 - 2 * LEFT_OUT) * sample) / (SAMPLES - 1)
      const [x, y] = [from.x + (to.x - from.x) * share, from.y + (to.y - from.y) * share]
      let difference = 0
      for (let step = -reach; step <= reach; step++) {
        const inside = colourAt(x + across.x * (step + 2), y + across.y * (step + 2))
        const outside = colourAt(x + across.x * (step - 2), y + across.y * (step - 2))
        for (let channel = 0; channel < 3; channel++)
          difference = Math.max(difference, Math.abs(data[inside + channel]! - data[outside + channel]!))
      }
      if (difference >= WEAK_EDGE) found++
      strength += Math.min(1, difference / PLAIN_EDGE)
    }
    return { support: found / SAMPLES, strength: strength / SAMPLES }
  })
  const average = (values: number[]) => values.reduce((sum, value) => sum + value, 0) / values.length
  return {
    weakest: Math.min(...sides.map(({ support }) => support)),
    mean: average(sides.map(({ support }) => support)),
    strength: average(sides.map(({ strength }) => strength)),
  }
}
