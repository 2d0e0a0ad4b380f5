import { expect, test } from 'vitest'
import { findPin } from '#server/maps/shared/findPin.ts'

/** Where each address leads. */
const ways: Record<string, string> = {
  'https://maps.app.goo.gl/office': 'https://www.google.com/maps/place/Office/@1,2,17z/data=!3d35.6892!4d51.389',
  'https://nshn.ir/office': '/second',
  'https://nshn.ir/second': 'https://neshan.org/maps/share/35.6892,51.389',
  'https://maps.app.goo.gl/elsewhere': 'http://10.0.0.1/?q=1,2',
  'https://maps.app.goo.gl/round': '/round',
}

test.for<[string, number | undefined]>([
  ['http://maps.app.goo.gl/office', 35.6892],
  ['https://nshn.ir/office', 35.6892],
  ['https://maps.app.goo.gl/elsewhere', undefined],
  ['https://maps.app.goo.gl/round', undefined],
  ['https://maps.app.goo.gl/gone', undefined],
  ['https://example.com/?q=1,2', undefined],
])('%s leads to a pin at %s', async ([address, lat]) => {
  const asked: string[] = []
  const pin = await findPin(address, url => {
    asked.push(url)
    return Promise.resolve(new Response(null, { headers: { location: ways[url] ?? '' } }))
  })
  expect(pin?.lat).toBe(lat)
  for (const url of asked) expect(url).toMatch(/^https:\/\/(maps\.app\.goo\.gl|nshn\.ir)\//)
})
