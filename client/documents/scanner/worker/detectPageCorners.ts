import type { Mat } from '@techstark/opencv-js'
import { isValidPageQuad, type PageQuad, type PicturePoint } from '#client/documents/scanner/pageQuad.ts'
import { measureEdges } from '#client/documents/scanner/worker/measureEdges.ts'
import { cv, withMemory } from '#client/documents/scanner/worker/vision.ts'

const SMALLEST_PICTURE = 16
/** What is larger takes longer, and finds no more. */
const LONGEST_SIDE = 840
const SMALLEST_PAGE = 0.035
const MOST_SHAPES = 24
/** How far a shape may be from the four lines drawn for it, as a share of its length. */
const TOLERANCES = [0.012, 0.02, 0.03, 0.045]
/** A page that touches the frame goes on outside of it. */
const FRAME = 0.004

/** Brings four corners into the order of a `PageQuad`. */
export function orderPageCorners(points: readonly PicturePoint[]) {
  const middle = {
    x: points.reduce((sum, { x }) => sum + x, 0) / points.length,
    y: points.reduce((sum, { y }) => sum + y, 0) / points.length,
  }
  const angle = ({ x, y }: PicturePoint) => Math.atan2(y - middle.y, x - middle.x)
  const round = points.toSorted((one, other) => angle(one) - angle(other))
  const sums = round.map(({ x, y }) => x + y)
  const first = sums.indexOf(Math.min(...sums))
  return [...round.slice(first), ...round.slice(0, first)] as PageQuad
}

/** Finds a page of paper in a photograph. */
export function detectPageCorners(image: ImageData): PageQuad | null {
  const { width, height } = image
  if (width < SMALLEST_PICTURE || height < SMALLEST_PICTURE) return null
  return withMemory(keep => {
    const small = keep(new cv.Mat())
    const scale = Math.min(1, LONGEST_SIDE / Math.max(width, height))
    const size = new cv.Size(Math.round(width * scale), Math.round(height * scale))
    cv.resize(keep(cv.matFromImageData(image)), small, size, 0, 0, cv.INTER_AREA)
    const gray = keep(new cv.Mat())
    cv.cvtColor(small, gray, cv.COLOR_RGBA2GRAY)
    const blur = new cv.Size(5, 5)
    cv.GaussianBlur(gray, gray, blur, 0)

    const square = keep(cv.Mat.ones(3, 3, cv.CV_8U))
    const edges = keep(new cv.Mat())
    cv.Canny(gray, edges, 20, 65)
    cv.morphologyEx(edges, edges, cv.MORPH_CLOSE, square)
    const bright = keep(new cv.Mat())
    cv.threshold(gray, bright, 0, 255, cv.THRESH_BINARY + cv.THRESH_OTSU)
    const dark = keep(new cv.Mat())
    cv.bitwise_not(bright, dark)

    let best: Found | undefined
    const look = (mask: Mat) => (best = findPage(mask, small, best))
    for (const mask of [edges, bright, dark]) look(mask)
    if (!best) {
      const local = keep(new cv.Mat())
      cv.adaptiveThreshold(gray, local, 255, cv.ADAPTIVE_THRESH_MEAN_C, cv.THRESH_BINARY, 51, 4)
      look(local)
    }
    if (!best) {
      const channels = keep(new cv.MatVector())
      cv.split(small, channels)
      for (const at of [0, 1, 2]) {
        const channel = keep(channels.get(at))
        cv.GaussianBlur(channel, channel, blur, 0)
        cv.Canny(channel, channel, 35, 100)
        cv.bitwise_or(edges, channel, edges)
      }
      cv.morphologyEx(edges, edges, cv.MORPH_CLOSE, square)
      look(edges)
    }
    return best?.corners ?? null
  })
}

interface Found {
  corners: PageQuad
  score: number
}

/** The shape of a mask that is most like a page, if it is more so than `best`. */
const findPage = (mask: Mat, picture: Mat, best?: Found) =>
  withMemory(keep => {
    const shapes = keep(new cv.MatVector())
    cv.findContours(mask, shapes, keep(new cv.Mat()), cv.RETR_LIST, cv.CHAIN_APPROX_SIMPLE)
    const smallest = SMALLEST_PAGE * picture.cols * picture.rows
    const large: { shape: Mat; area: number }[] = []
    for (let at = 0; at < Number(shapes.size()); at++) {
      const shape = shapes.get(at)
      const area = cv.contourArea(shape)
      if (area >= smallest) large.push({ shape: keep(shape), area })
      else shape.delete()
    }
    large.sort((one, other) => other.area - one.area)
    for (const { shape, area } of large.slice(0, MOST_SHAPES)) {
      const page = readPage(shape, area, picture)
      if (page && page.score > (best?.score ?? 0)) best = page
    }
    return best
  })

function readPage(shape: Mat, area: number, picture: Mat): Found | undefined {
  const { cols: width, rows: height } = picture
  const length = cv.arcLength(shape, true)
  for (const tolerance of TOLERANCES) {
    const page = withMemory(keep => {
      const lines = keep(new cv.Mat())
      cv.approxPolyDP(shape, lines, tolerance * length, true)
      if (lines.rows !== 4 || !cv.isContourConvex(lines)) return
      const at = lines.data32S
      const corners = orderPageCorners(
        [0, 2, 4, 6].map(place => ({ x: at[place]! / (width - 1), y: at[place + 1]! / (height - 1) })),
      )
      const isWithin = (share: number) => share >= FRAME && share <= 1 - FRAME
      if (!isValidPageQuad(corners) || !corners.every(({ x, y }) => isWithin(x) && isWithin(y))) return
      const drawn = cv.contourArea(lines)
      const filled = Math.min(area, drawn) / Math.max(area, drawn)
      if (filled < 0.88) return
      const { weakest, mean, strength } = measureEdges({ data: picture.data, width, height }, corners)
      if (weakest < 0.55 || mean < 0.7) return
      const size = Math.sqrt(drawn / (width * height))
      return { corners, score: 0.3 * size + 0.25 * weakest + 0.2 * mean + 0.15 * strength + 0.1 * filled }
    })
    if (page) return page
  }
}
