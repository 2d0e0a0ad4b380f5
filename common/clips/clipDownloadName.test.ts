import { expect, test } from 'vitest'
import { clipDownloadName } from '#common/clips/clipDownloadName.ts'

test.each([
  [' Weekly  Demo!! ', 'video/mp4', 'weekly-demo.mp4'],
  ['آموزش پنجره', 'video/webm', 'آموزش-پنجره.webm'],
  ['!!', '', 'clip.webm'],
])('“%s” is kept under a name that every device takes', (name, type, kept) => {
  expect(clipDownloadName(name, type)).toBe(kept)
})
