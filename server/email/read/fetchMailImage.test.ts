import sharp from 'sharp'
import { expect, test } from 'vitest'
import { fetchMailImage } from '#server/email/read/fetchMailImage.ts'

const picture = (width: number) => sharp({ create: { width, height: 4, channels: 3, background: '#F60' } })

test('pictures from elsewhere come in a form that browsers show, and nothing else does', async () => {
  const [png, wide] = [await picture(8).png().toBuffer(), await picture(3000).tiff().toBuffer()]
  const answers: Record<string, Response> = {
    'https://x.test/led': new Response(null, { status: 302, headers: { location: '/picture' } }),
    'https://x.test/picture': new Response(new Uint8Array(png)),
    'https://x.test/wide': new Response(new Uint8Array(wide)),
    'https://x.test/page': new Response('<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9"/>'),
    'https://x.test/gone': new Response('', { status: 404 }),
  }
  const fetch = (address: string) => Promise.resolve(answers[address]!.clone())
  expect(await fetchMailImage('ada', 'http://x.test/led', fetch)).toEqual({
    type: 'image/png',
    bytes: new Uint8Array(png),
  })
  const { type, bytes } = await fetchMailImage('ada', 'https://x.test/wide', fetch)
  expect([type, (await sharp(bytes).metadata()).width]).toEqual(['image/webp', 1440])
  for (const address of ['https://x.test/page', 'https://x.test/gone'])
    await expect(fetchMailImage('ada', address, fetch)).rejects.toMatchObject({ code: 'EMAIL_IMAGE_GONE' })
})
