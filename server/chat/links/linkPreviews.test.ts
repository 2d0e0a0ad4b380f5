import { readFileSync } from 'node:fs'
import { mkdtemp, rm, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import sharp from 'sharp'
import { expect, onTestFinished, test } from 'vitest'
import { readLinkPreview } from '#server/chat/links/readLinkPreview.ts'
import { rememberLinkPreviews } from '#server/chat/links/rememberLinkPreviews.ts'
import { drawSmall } from '#server/core/files/previews.ts'

const picture = (side: number) =>
  sharp({ create: { width: side * 2, height: side, channels: 3, background: 'green' } })
    .png()
    .toBuffer()
const html = (head: string, charset = '') => ({ type: `text/html${charset}`, body: `<html><head>${head}</head><body>` })

const web: Record<string, { type?: string; body?: BodyInit; location?: string }> = {
  'https://short.example/a': { location: 'http://news.example/tea' },
  'https://news.example/tea': html(
    `<title>Tea</title><meta content='Tea &amp; &#x6cc;' property="og:title">
     <meta name=description content="How &quot;we&quot; make it"><meta property="og:image" content="/pot.png">`,
  ),
  'https://news.example/pot.png': { type: 'image/png', body: new Uint8Array(await picture(600)) },
  'https://small.example/': html(
    '<title>Small </title><meta property="og:image" content="/gone.png"><link rel="shortcut icon" href="/i.png">',
  ),
  'https://small.example/i.png': { type: 'image/png', body: new Uint8Array(await picture(32)) },
  'https://old.example/': {
    type: 'text/html; charset=windows-1256',
    body: new Uint8Array([...Buffer.from('<title>'), 0xd3, 0xe1, 0xc7, 0xe3, ...Buffer.from('</title>')]),
  },
  'https://circle.example/': { location: 'https://circle.example/' },
  'https://data.example/': { type: 'application/json', body: '{}' },
}
const asked: string[] = []
const slow: (() => void)[] = []
const ask = rememberLinkPreviews(async address => {
  if (address.startsWith('https://slow')) await new Promise<void>(resolve => slow.push(resolve))
  asked.push(address)
  const { type = '', body, location = '' } = web[address] ?? {}
  return new Response(body, { status: body ? 200 : location ? 302 : 404, headers: { 'content-type': type, location } })
})

const find = (link: string) => ask(link, 'bea')

test('a page says what it is about, with a small picture, and is asked once for all', async () => {
  const [preview, again] = await Promise.all([find('https://short.example/a'), find(' https://short.example/a')])
  expect(again).toBe(preview)
  const { image_url = '', ...words } = preview!
  expect(words).toEqual({ title: 'Tea & ی', description: 'How "we" make it' })
  const { width, height } = await sharp(Buffer.from(image_url.split(',')[1]!, 'base64')).metadata()
  expect([width, height]).toEqual([240, 176])
  expect(asked).toEqual(['https://short.example/a', 'https://news.example/tea', 'https://news.example/pot.png'])
})

test('a small picture is an icon, and one that is gone is passed over', async () => {
  expect(await find('https://small.example/')).toEqual({
    title: 'Small',
    icon_url: expect.stringMatching(/^data:image/),
  })
})

test('a page is read in the signs in which it is written', async () => {
  expect(await find('https://old.example/')).toEqual({ title: 'سلام' })
})

test.for([
  'https://gone.example/',
  'https://circle.example/',
  'https://data.example/',
  'ftp://a.example/',
  'no address',
])('%s has no preview', async address => {
  expect(await find(address)).toBeNull()
})

test('a hostile page is read in no time', async () => {
  web['https://long.example/'] = html(`<title>Long</title>${'<meta a="'.repeat(20_000)}<meta ${'a'.repeat(1_000_000)}`)
  const before = process.cpuUsage() // others may keep the machine busy
  expect(await find('https://long.example/')).toEqual({ title: 'Long' })
  expect(process.cpuUsage(before).user / 1000).toBeLessThan(2000)
})

test('whoever links to a hundred slow pages keeps those of others from nobody', async () => {
  const all = Array.from({ length: 100 }, (_, at) => ask(`https://slow-${at}.example/`, 'eve'))
  const last = ask('https://slow-99.example/', 'bea') // which Eve's line has not reached
  web['https://quick.example/'] = html('<title>Quick</title>')
  expect(await find('https://quick.example/')).toEqual({ title: 'Quick' })
  await expect.poll(() => slow.length).toBe(5)
  const letAllAnswer = setInterval(() => slow.splice(0).forEach(answer => answer()))
  await Promise.all([...all, last])
  clearInterval(letAllAnswer)
  expect(asked.filter(address => address === 'https://slow-99.example/')).toHaveLength(1)
})

test('whoever reads of pictures that take long to draw keeps nobody else’s waiting', async () => {
  const folder = await mkdtemp(join(tmpdir(), 'ririda-'))
  onTestFinished(() => rm(folder, { recursive: true }))
  const face = join(folder, 'face')
  await writeFile(
    face,
    await sharp({ create: { width: 9, height: 9, channels: 3, background: '#F60' } })
      .png()
      .toBuffer(),
  )
  const photo = new Uint8Array(readFileSync('server/core/files/phone.avif'))
  const answer = () => Promise.resolve(new Response(photo, { headers: { 'content-type': 'image/avif' } }))
  const drawn: string[] = []
  const links = ['1', '2', '3', '4'].map(async name => {
    await readLinkPreview('eve', `https://x.test/${name}`, answer)
    drawn.push('eve')
  })
  await drawSmall('ada', face, 'image/png', 512)
  drawn.push('ada')
  await Promise.all(links)
  expect(drawn.indexOf('ada')).toBeLessThan(2)
})
