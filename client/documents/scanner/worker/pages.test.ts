// @vitest-environment node
import { createRequire } from 'node:module'
import { beforeAll, expect, test, vi } from 'vitest'
import { fullFrame, type PageQuad } from '#client/documents/scanner/pageQuad.ts'
import { detectPageCorners } from '#client/documents/scanner/worker/detectPageCorners.ts'
import { visionReady } from '#client/documents/scanner/worker/vision.ts'
import { pageOutputSize, warpAndFilterPage } from '#client/documents/scanner/worker/warpAndFilterPage.ts'

// It has a `then`, for which the tests' own import would wait forever.
vi.mock('@techstark/opencv-js', () => ({ default: createRequire(import.meta.url)('@techstark/opencv-js') as object }))

type Colour = [red: number, green: number, blue: number]

beforeAll(() => visionReady)

/** A picture, drawn point by point. */
function draw(width: number, height: number, colourAt: (x: number, y: number) => Colour) {
  const data = new Uint8ClampedArray(width * height * 4)
  for (let y = 0; y < height; y++)
    for (let x = 0; x < width; x++) data.set([...colourAt(x, y), 255], (y * width + x) * 4)
  return { data, width, height, colorSpace: 'srgb' } as ImageData
}

const corners: PageQuad = [
  { x: 0.2, y: 0.12 },
  { x: 0.85, y: 0.08 },
  { x: 0.92, y: 0.88 },
  { x: 0.1, y: 0.92 },
]
const isOnPage = (x: number, y: number, [width, height]: [number, number]) =>
  corners.every((one, at) => {
    const next = corners[(at + 1) % 4]!
    return (next.x - one.x) * (y / height - one.y) - (next.y - one.y) * (x / width - one.x) > 0
  })
/** Paper on a table, with lines of writing and a shadow over its right half. */
const photograph = (paper: Colour, table: Colour) =>
  draw(900, 1200, (x, y) => {
    if (!isOnPage(x, y, [900, 1200])) return table.map(part => part + ((x * 7 + y * 13) % 5)) as Colour
    const isWriting = y % 40 < 6 && x > 300 && x < 700 && y > 250 && y < 950
    return isWriting ? [40, 40, 50] : (paper.map(part => part - (x > 500 ? 20 : 0)) as Colour)
  })

test.each<[string, Colour, Colour]>([
  ['white paper on a dark table', [240, 240, 235], [70, 50, 40]],
  ['white paper on a light one', [250, 250, 250], [205, 200, 190]],
  ['a dark sheet on a light table', [60, 60, 70], [225, 225, 220]],
  ['paper that is only of another colour', [200, 120, 120], [120, 160, 135]],
])('%s is found', (_, paper, table) => {
  const found = detectPageCorners(photograph(paper, table))
  expect(found).toHaveLength(4)
  for (const [at, { x, y }] of corners.entries()) {
    expect(found![at]!.x).toBeCloseTo(x, 1.7)
    expect(found![at]!.y).toBeCloseTo(y, 1.7)
  }
})

test('no page is seen where there is none', () => {
  expect(detectPageCorners(draw(400, 300, () => [120, 120, 120]))).toBeNull()
  expect(detectPageCorners(draw(400, 300, (x, y) => [(x * 31 + y * 17) % 255, (x * y) % 255, 90]))).toBeNull()
  expect(detectPageCorners(draw(15, 400, () => [0, 0, 0]))).toBeNull()
  // It goes on outside of the picture.
  expect(detectPageCorners(draw(400, 300, x => (x < 200 ? [250, 250, 250] : [30, 30, 30])))).toBeNull()
})

test.each([
  ['as large as it is', [3000, 2000, 4000], [3000, 2000]],
  ['as large as is wanted', [3000, 2000, 1000], [1000, 667]],
  ['never tiny', [10, 10, 1000], [32, 32]],
] as const)('a page comes out %s', (_, [width, height, maxEdge], size) => {
  expect(Object.values(pageOutputSize(fullFrame(), width, height, maxEdge))).toEqual(size)
})

test('a page is cut out, laid flat and turned', () => {
  const picture = () => photograph([240, 240, 235], [70, 50, 40])
  const look = { filter: 'color' } as const
  const flat = warpAndFilterPage(picture(), corners, look)
  const inside = (20 * flat.width + 20) * 4
  expect([...flat.data.subarray(inside, inside + 4)]).toEqual([240, 240, 235, 255])

  const quarters = draw(200, 100, (x, y) => [x < 100 ? 200 : 0, y < 50 ? 200 : 0, 0])
  const topLeft = (rotation: number) => {
    const { data, width, height } = warpAndFilterPage(quarters, fullFrame(), { ...look, rotation })
    const at = (10 * width + 10) * 4
    return [width, height, data[at], data[at + 1]]
  }
  expect(topLeft(0)).toEqual([200, 100, 200, 200])
  expect(topLeft(5)).toEqual([100, 200, 200, 0]) // what was at the bottom left
  expect(topLeft(-1)).toEqual([100, 200, 0, 200]) // what was at the top right
  expect(() => warpAndFilterPage(quarters, fullFrame().toReversed(), look)).toThrow('INVALID_CORNERS')
})

test('shadows leave a page, and writing stays', () => {
  const shaded = () =>
    draw(600, 800, (x, y) =>
      y % 100 < 4 && x % 300 > 60 ? [30, 30, 30] : ([x < 300 ? 210 : 150, 0, 0].fill(x < 300 ? 210 : 150) as Colour),
    )
  const at = (x: number, y: number, { data, width }: { data: ArrayLike<number>; width: number }) =>
    data[(y * width + x) * 4]!
  const better = warpAndFilterPage(shaded(), fullFrame(), { filter: 'enhanced' })
  expect(at(100, 50, better)).toBeGreaterThan(235)
  expect(at(500, 50, better)).toBeGreaterThan(235)
  expect(at(500, 101, better)).toBeLessThan(80)
  const plain = warpAndFilterPage(shaded(), fullFrame(), { filter: 'bw' })
  expect([at(100, 50, plain), at(500, 50, plain), at(500, 101, plain)]).toEqual([255, 255, 0])
  const lighter = warpAndFilterPage(shaded(), fullFrame(), { filter: 'gray', brightness: 10, contrast: 50 })
  expect(at(500, 50, lighter)).toBe(Math.trunc((150 - 128) * 1.5 + 148))
})
