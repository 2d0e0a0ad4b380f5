import { expect, test } from 'vitest'
import { layOutPage } from '#client/documents/scanner/buildScanPdf.ts'
import type { PageQuad } from '#client/documents/scanner/pageQuad.ts'
import { scanPdfName, scanPictureName } from '#client/documents/scanner/scanFileNames.ts'
import { type LiveCorners, trackLiveCorners } from '#client/documents/scanner/trackLiveCorners.ts'

test.each([
  ['  Invoice: May?.PDF ', 'Invoice- May-.pdf'],
  ['', 'Scan.pdf'],
  ['.pdf', 'Scan.pdf'],
  ['a'.repeat(150), `${'a'.repeat(100)}.pdf`],
])('the scan “%s” is the file %s', (name, file) => {
  expect(scanPdfName(name)).toBe(file)
  expect(scanPictureName(name, 3)).toBe(file.replace('.pdf', '-03.jpg'))
})

test('a page fills its paper as far as it can, and lies in the middle', () => {
  expect(layOutPage(2400, 3000, 'auto')).toEqual({ size: [720, 900], box: { x: 0, y: 0, width: 720, height: 900 } })
  const { size, box } = layOutPage(3000, 2000, 'a4')
  expect(size).toEqual([841.89, 595.28])
  expect(box.width).toBeCloseTo(841.89)
  expect(box.y).toBeCloseTo((595.28 - box.height) / 2)
})

test('a page is taken once the camera has seen it four times in the same place', () => {
  const seenAt = (x: number): PageQuad => [
    { x, y: 0.1 },
    { x: 0.9, y: 0.1 },
    { x: 0.9, y: 0.9 },
    { x: 0.1, y: 0.9 },
  ]
  let state: LiveCorners | null = null
  const frames = [0.1, 0.105, 0.2, 0.2, null, 0.1, 0.1, 0.11, 0.1].map(x => {
    state = trackLiveCorners(state, x === null ? null : seenAt(x))
    return state.ready ? 'ready' : state.frames
  })
  expect(frames).toEqual([1, 2, 1, 2, 0, 1, 2, 3, 'ready'])
})
