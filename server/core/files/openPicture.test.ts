import { readFileSync } from 'node:fs'
import sharp from 'sharp'
import { expect, test, vi } from 'vitest'
import { openPicture } from '#server/core/files/openPicture.ts'

test('an SVG is drawn, and never by the server itself', async () => {
  const drawing = Buffer.from('<svg xmlns="http://www.w3.org/2000/svg" width="4" height="4"/>')
  // It has five seconds, in which a very busy machine hardly begins.
  const picture = await vi.waitFor(() => openPicture('ada', drawing, 100))
  expect(await picture.metadata()).toMatchObject({ format: 'png', width: 4 })
  await expect(sharp(drawing).metadata()).rejects.toThrow('unsupported image format')
})

test('an AVIF is opened if it is no larger than those of phones, and decodes no more than it shows', async () => {
  const open = (name: string) => openPicture('ada', readFileSync(`server/core/files/${name}.avif`), 50_000_000)
  expect(await (await open('phone')).metadata()).toMatchObject({ width: 4032, height: 3024 })
  // Both say that they are 64 points wide: the one shows a corner of 25 million points, the other several layers.
  for (const name of ['corner', 'overlaid']) await expect(open(name)).rejects.toThrow('too long')
})
