import type { Mat } from '@techstark/opencv-js'
import {
  isValidPageQuad,
  type PageQuad,
  type PicturePoint,
  type ScanSettings,
} from '#client/documents/scanner/pageQuad.ts'
import { cv, withMemory } from '#client/documents/scanner/worker/vision.ts'

/** A page as it came out, with the bytes of its pixels. */
export interface CorrectedPage {
  data: Uint8ClampedArray<ArrayBuffer>
  width: number
  height: number
}

const LONGEST_SIDE = 2400
const SHORTEST_SIDE = 32

/** How large a page is once it lies flat. */
export function pageOutputSize(corners: PageQuad, width: number, height: number, maxEdge = LONGEST_SIDE) {
  const [topLeft, topRight, bottomRight, bottomLeft] = corners
  const distance = (one: PicturePoint, other: PicturePoint) =>
    Math.hypot((one.x - other.x) * width, (one.y - other.y) * height)
  const across = Math.max(distance(topLeft, topRight), distance(bottomLeft, bottomRight))
  const down = Math.max(distance(topLeft, bottomLeft), distance(topRight, bottomRight))
  const scale = Math.min(1, maxEdge / Math.max(across, down))
  const toSize = (length: number) => Math.max(SHORTEST_SIDE, Math.round(length * scale))
  return { width: toSize(across), height: toSize(down) }
}

/** Cuts a page out of its photograph, lays it flat, turns it, and makes it easy to read. */
export function warpAndFilterPage(
  image: ImageData,
  corners: unknown,
  settings: Partial<ScanSettings> = {},
  maxEdge = LONGEST_SIDE,
): CorrectedPage {
  if (!isValidPageQuad(corners)) throw new Error('INVALID_CORNERS')
  return withMemory(keep => {
    const { width, height } = pageOutputSize(corners, image.width, image.height, maxEdge)
    const from = corners.flatMap(({ x, y }) => [x * (image.width - 1), y * (image.height - 1)])
    const to = [0, 0, width - 1, 0, width - 1, height - 1, 0, height - 1]
    const toPoints = (places: number[]) => keep(cv.matFromArray(4, 1, cv.CV_32FC2, places))
    const flat = keep(new cv.Mat())
    cv.warpPerspective(
      keep(cv.matFromImageData(image)),
      flat,
      keep(cv.getPerspectiveTransform(toPoints(from), toPoints(to))),
      new cv.Size(width, height),
      cv.INTER_LINEAR,
      cv.BORDER_REPLICATE,
    )
    const turns = (((settings.rotation ?? 0) % 4) + 4) % 4
    const ways = [undefined, cv.ROTATE_90_CLOCKWISE, cv.ROTATE_180, cv.ROTATE_90_COUNTERCLOCKWISE]
    const page = turns ? keep(new cv.Mat()) : flat
    if (turns) cv.rotate(flat, page, Number(ways[turns]))
    applyLook(page, settings)
    return { data: new Uint8ClampedArray(page.data), width: page.cols, height: page.rows }
  })
}

function applyLook(page: Mat, { filter, brightness = 0, contrast = 0 }: Partial<ScanSettings>) {
  withMemory(keep => {
    const gray = keep(new cv.Mat())
    cv.cvtColor(page, gray, cv.COLOR_RGBA2GRAY)
    if (filter === 'bw') {
      const least = 12 - contrast / 8 + brightness / 4
      cv.adaptiveThreshold(gray, gray, 255, cv.ADAPTIVE_THRESH_GAUSSIAN_C, cv.THRESH_BINARY, 41, least)
      return cv.cvtColor(gray, page, cv.COLOR_GRAY2RGBA)
    }
    const paper = filter === 'enhanced' ? keep(findPaper(gray)).data : undefined
    const { data } = page
    const factor = 1 + contrast / 100
    const offset = 128 + 2 * brightness
    for (let at = 0; at < data.length; at += 4) {
      const luma = 0.299 * data[at]! + 0.587 * data[at + 1]! + 0.114 * data[at + 2]!
      const light = paper ? 255 / Math.max(100, paper[at / 4]!) : 1
      for (let channel = at; channel < at + 3; channel++) {
        const value = (filter === 'gray' ? luma : data[channel]!) * light
        data[channel] = Math.min(255, Math.max(0, (value - 128) * factor + offset))
      }
    }
  })
}

const BLUR = 8

/**
 * How light the paper is at each place, shadows included: the picture, blurred by a 32nd of its longer side. A small copy is
 * blurred just as well, a hundred times as fast.
 */
function findPaper(gray: Mat) {
  const paper = new cv.Mat()
  withMemory(keep => {
    const { cols, rows } = gray
    const blur = Math.max(cols, rows) / 32
    const scale = Math.min(1, BLUR / blur)
    const size = new cv.Size(Math.max(1, Math.round(cols * scale)), Math.max(1, Math.round(rows * scale)))
    const small = keep(new cv.Mat())
    cv.resize(gray, small, size, 0, 0, cv.INTER_AREA)
    cv.GaussianBlur(small, small, new cv.Size(0, 0), blur * scale)
    cv.resize(small, paper, new cv.Size(cols, rows), 0, 0, cv.INTER_LINEAR)
  })
  return paper
}
