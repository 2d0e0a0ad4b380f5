import { once } from 'node:events'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { getDocument } from 'pdfjs-dist/legacy/build/pdf.mjs'
import { expect, onTestFinished, test } from 'vitest'
import { printPdf } from '#server/core/outside/browser.ts'
import { chromiumPath } from '#tests/app.ts'

const settings = { CHROMIUM: chromiumPath() }

test('a page is printed in Persian with our own fonts, and neither runs scripts nor loads anything', async () => {
  const asked: unknown[] = []
  const other = createServer(({ url }, response) => response.end(asked.push(url))).listen(0, '127.0.0.1')
  await once(other, 'listening')
  onTestFinished(() => void other.close())
  const address = `http://127.0.0.1:${(other.address() as AddressInfo).port}`
  const pdf = await printPdf(
    settings,
    `<!doctype html><html lang="fa" dir="rtl"><head><title>قرارداد</title>
      <style>@page { size: A5 landscape } @import "${address}/style"; h1 { background: url(${address}/background) }</style>
      <link rel="preconnect" href="${address}"><link rel="stylesheet" href="${address}/link">
      <meta http-equiv="refresh" content="0;${address}/refresh"></head>
      <body><h1>قرارداد خرید</h1><p>Linden</p><img src="${address}/picture"><iframe src="file:///etc/passwd"></iframe>
      <script>document.querySelector('h1').textContent = 'script'</script></body></html>`,
    'ada',
  )
  const document = await getDocument({ data: new Uint8Array(pdf) }).promise
  expect(document.numPages).toBe(1)
  const page = await document.getPage(1)
  expect(page.view.map(Math.round)).toEqual([0, 0, 595, 420])
  const { items } = await page.getTextContent()
  // In the order in which they stand on the paper, which some readers turn around.
  const letters = items.flatMap(item => ('str' in item ? item.str.normalize('NFKC').split('') : []))
  expect(letters.toSorted()).toEqual('قرارداد خریدLinden'.split('').toSorted())
  for (const font of ['Inter', 'Vazirmatn'])
    expect(pdf.toString('latin1')).toMatch(new RegExp(`/FontName /\\w+\\+${font}`))
  expect(asked).toEqual([])
})

test('a page that never ends is ended', async () => {
  const groups = Array.from({ length: 40 }, (_, at) => `<g id="g${at + 1}">${`<use href="#g${at}"/>`.repeat(10)}</g>`)
  const endless = `<svg><g id="g0"><text>x</text></g>${groups.join('')}</svg>`
  await expect(printPdf(settings, endless, 'ada', 5)).rejects.toThrow('This is too much for one PDF.')
})

test.each([
  ['large tables', `<table>${`<tr>${'<td>1</td>'.repeat(10)}</tr>`.repeat(2000)}</table>`],
  ['thousands of lines', `<ul style="white-space: pre-wrap">${`<li>${'\n'.repeat(300)}</li>`.repeat(100)}</ul>`],
])('%s of some keep nobody else waiting', async (_, long) => {
  const printed: string[] = []
  const print = async (person: string, html: string) => {
    await printPdf(settings, html, person)
    printed.push(person)
  }
  await Promise.all([print('bea', long), print('gil', long), print('cem', '<p>Linden</p>')])
  expect(printed[0]).toBe('cem')
})
