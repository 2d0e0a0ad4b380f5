import sharp from 'sharp'
import { expect, test } from 'vitest'
import { openPicture } from '#server/core/files/openPicture.ts'

test('an SVG is drawn, and never by the server itself', async () => {
  const drawing = Buffer.from('<svg xmlns="http://www.w3.org/2000/svg" width="4" height="4"/>')
  const picture = await openPicture('ada', drawing, 100)
  expect(await picture.metadata()).toMatchObject({ format: 'png', width: 4 })
  await expect(sharp(drawing).metadata()).rejects.toThrow('unsupported image format')
})
