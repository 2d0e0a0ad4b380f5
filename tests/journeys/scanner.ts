import { readFileSync } from 'node:fs'
import { getDocument } from 'pdfjs-dist/legacy/build/pdf.mjs'
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { ask, visit } from '#tests/journey.ts'

/** A photograph of paper that lies on a table, a little askew. */
async function photograph(page: Page, lines: string[]) {
  const picture = await page.evaluate(async lines => {
    await document.fonts.load('60px "Vazirmatn Variable"', lines.join(''))
    const canvas = document.createElement('canvas')
    Object.assign(canvas, { width: 1500, height: 2000 })
    const pen = canvas.getContext('2d')!
    pen.fillStyle = '#4a3828'
    pen.fillRect(0, 0, 1500, 2000)
    pen.setTransform(0.99, 0.07, -0.07, 0.99, 220, 140)
    pen.fillStyle = '#f4f2ec'
    pen.fillRect(0, 0, 1100, 1600)
    pen.fillStyle = '#202028'
    pen.font = '60px "Vazirmatn Variable"'
    for (const [at, line] of lines.entries()) {
      const isPersian = /[\u0600-\u06ff]/.test(line)
      Object.assign(pen, { direction: isPersian ? 'rtl' : 'ltr', textAlign: isPersian ? 'right' : 'left' })
      pen.fillText(line, isPersian ? 1000 : 100, 250 + at * 140)
    }
    return canvas.toDataURL('image/jpeg', 0.9)
  }, lines)
  return { name: 'paper.jpg', mimeType: 'image/jpeg', buffer: Buffer.from(picture.split(',')[1]!, 'base64') }
}

async function readPdf(data: Buffer) {
  const pdf = await getDocument({ data: new Uint8Array(data), verbosity: 0 }).promise
  const texts = []
  for (let number = 1; number <= pdf.numPages; number++) {
    const { items } = await (await pdf.getPage(number)).getTextContent()
    texts.push(
      items
        .map(item => ('str' in item ? item.str : ''))
        .join(' ')
        .replace(/\s+/g, ' '),
    )
  }
  return texts
}

test('two photographed pages arrive in a thread as one PDF, in which Persian words can be found', async () => {
  const bea = await visit('about:blank', { person: 'bea', width: 390 })
  const { channel } = (await ask(bea, 'ada', '/functions/createDM', { userId: 'bea@example.com' })).data
  const first = { channelId: channel.id, bodyRich: 'Has it come?', client_request_id: 'come' }
  const { message } = (await ask(bea, 'ada', '/functions/sendChatMessage', first)).data
  await bea.goto(`/Chat?channel=${channel.id}&thread=${message.id}`)
  await bea.getByRole('textbox', { name: 'Write a reply' }).waitFor()
  const photographs = [
    await photograph(bea, ['Delivery note 4471', 'Old Harbour, north side', 'Anchor chain']),
    await photograph(bea, ['رسید تحویل کالا', 'لنگر و طناب کامل است', 'بندر قدیم']),
  ]

  await bea.getByRole('button', { name: 'Add files' }).last().click()
  await bea.getByRole('menuitem', { name: 'Scan a document' }).click()
  const scanner = bea.getByRole('dialog', { name: /^Scan / })
  const chooser = bea.waitForEvent('filechooser')
  await scanner.getByRole('button', { name: 'Photos or PDF' }).click()
  await (await chooser).setFiles(photographs)
  await scanner.getByRole('button', { name: 'Page 2' }).waitFor()

  const corner = scanner.getByRole('button', { name: 'Top left corner' })
  const place = () => corner.evaluate(({ style }) => [style.left, style.top].map(parseFloat))
  await scanner.getByRole('button', { name: 'Attach 2 pages' }).and(bea.locator(':not([aria-busy])')).waitFor()
  const found = await place()
  expect(found[0]).toBeCloseTo((220 / 1500) * 100, 0)
  expect(found[1]).toBeCloseTo((140 / 2000) * 100, 0)
  const { x, y, width, height } = (await corner.boundingBox())!
  await bea.mouse.move(x + width / 2, y + height / 2)
  await bea.mouse.down()
  await bea.mouse.move(x + width / 2 - 8, y + height / 2 - 8, { steps: 4 })
  await bea.mouse.up()
  expect((await place())[0]).toBeLessThan(found[0]!)

  await scanner.getByRole('button', { name: 'Options' }).click()
  await bea.getByRole('combobox', { name: 'Language of the text' }).click()
  await bea.getByRole('option', { name: 'English and Persian' }).click()
  await bea.keyboard.press('Escape')
  await scanner.getByRole('button', { name: 'Attach 2 pages' }).click()
  await scanner.waitFor({ state: 'detached', timeout: 120_000 })
  await bea.getByRole('textbox', { name: 'Write a reply' }).fill('Here it is')
  await bea.keyboard.press('Enter')

  const ada = await visit(`/Chat?channel=${channel.id}&thread=${message.id}`, { person: 'ada' })
  await ada.getByText('Here it is').first().waitFor()
  const [download] = await Promise.all([
    ada.waitForEvent('download'),
    ada.getByRole('button', { name: /^Download Scan .*\.pdf/ }).click(),
  ])
  const pages = await readPdf(readFileSync(await download.path()))
  expect(pages).toHaveLength(2)
  expect(pages[0]).toContain('Delivery note 4471')
  // Lines from right to left are written mirrored, and this reader turns the letters of each word round: "تحویل".
  expect(pages[1]).toContain('لیوحت')
})
