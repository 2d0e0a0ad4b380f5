import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { Locator } from 'playwright-core'
import sharp from 'sharp'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { openDatabase } from '#server/core/database/database.ts'
import { writeBody } from '#server/email/compose/writeMessage.ts'
import { openServer, type Server } from '#tests/app.ts'
import { copyDatabase } from '#tests/copyDatabase.ts'
import { fillMailbox } from '#tests/fillMailbox.ts'
import { visit } from '#tests/journey.ts'
import { layMail } from '#tests/writeMail.ts'

const folder = mkdtempSync(join(tmpdir(), 'ririda-'))
const picture = sharp({ create: { width: 40, height: 30, channels: 3, background: '#F60' } }).png()
let server: Server

const from = { name: 'Henrik Lund', address: 'henrik@harbour.test' }
const mails = {
  attack: {
    from,
    subject: 'Look at this',
    html: `<script>window.isHit = true</script><style>body { display: none }</style>
      <p style="position: fixed; inset: 0" onclick="window.isHit = true">Good morning</p>
      <form action="https://evil.test">Your password <input name="password"><button>Sign in</button></form>
      <img src="cid:sketch" alt="Sketch" onerror="window.isHit = true">
      <img src="https://elsewhere.test/logo.png" alt="Logo"><img src="x" alt="Nothing" onerror="window.isHit = true">
      <a href="https://evil.test/login">www.bank.test</a> <a href="javascript:window.isHit = true">Open</a>`,
  },
  prices: {
    from,
    subject: 'Prices',
    html: writeBody({ text: '', html: '<p>Lamp\t12</p><p>Pier\t7</p>' }).html,
  },
  persian: {
    from: { name: 'نگار صالحی', address: 'negar@chap.test' },
    subject: 'فاکتور',
    html: `<div dir="rtl"><p>سلام، فاکتور پیوست است.</p>
      <blockquote>Could you send it before noon (and the number)?</blockquote></div>`,
  },
}

beforeAll(async () => {
  await copyDatabase(join(folder, 'database'))
  const database = await openDatabase(join(folder, 'database'))
  await fillMailbox(database, 'post', 3)
  const sketch = { filename: 'sketch.png', cid: 'sketch', content: await picture.toBuffer() }
  await layMail(database, folder, 'post-3', { ...mails.attack, attachments: [sketch] })
  await layMail(database, folder, 'post-2', mails.persian)
  await layMail(database, folder, 'post-1', mails.prices)
  await database.close()
  server = await openServer({ DATA_DIR: folder, PREVIEW_ACCOUNTS: '*' })
})
afterAll(async () => {
  await server?.stop()
  rmSync(folder, { recursive: true, force: true, maxRetries: 20 })
})

const addressOf = (message: string) =>
  `/WorkspaceEmail?${new URLSearchParams({ workspace: 'workspace', mailbox: 'post', message })}`

test('a mail from a stranger shows its words and its own picture, and others only when somebody asks for them', async () => {
  const page = await visit('about:blank', { person: 'ada' }, server)
  const logo = await picture.toBuffer()
  const asked: string[] = []
  page.on('request', request => asked.push(request.url()))
  await page.route('**/api/email/messages/*/images/0', route => route.fulfill({ body: logo, contentType: 'image/png' }))
  await page.goto(addressOf('post-3'))
  const letter = page.getByRole('article')
  await letter.getByRole('heading', { name: 'Look at this' }).waitFor()
  await letter.getByRole('img', { name: 'Sketch' }).waitFor()
  expect(await letter.getByRole('img', { name: 'Logo' }).count()).toBe(0)

  // Nothing of it acts, covers the page, asks for a password, or hides where it leads.
  expect(await letter.getByRole('textbox').count()).toBe(0)
  expect(await letter.getByText('Good morning').evaluate(({ style }) => style.position)).toBe('')
  await letter.getByText('Good morning').click()
  const link = letter.getByRole('link', { name: 'www.bank.test' })
  expect(await link.evaluate(element => getComputedStyle(element, '::after').content)).toContain('evil.test')
  expect(await letter.getByRole('link').count()).toBe(1)
  expect(await page.evaluate(() => 'isHit' in window)).toBe(false)

  await letter.getByRole('button', { name: 'Load external images for this message' }).click()
  await letter.getByRole('img', { name: 'Logo' }).waitFor()
  expect(asked.filter(address => /elsewhere|evil/.test(address))).toEqual([])
  await letter.getByRole('button', { name: 'Hide external images' }).click()
  await letter.getByRole('img', { name: 'Logo' }).waitFor({ state: 'detached' })
})

test('a follow-up for tomorrow leads back to the mail', async () => {
  const page = await visit(addressOf('post-3'), { person: 'ada' }, server)
  await page.getByRole('article').getByRole('button', { name: 'More actions' }).click()
  await page.getByRole('menuitem', { name: 'Schedule a follow-up' }).click()
  const form = page.getByRole('dialog')
  await form.getByRole('button', { name: /^(Create|Add) task$/ }).click()
  await form.waitFor({ state: 'detached' })
  await page.goto('/MyTasks')
  await page.getByText('Follow up on email').click()
  const [opened] = await Promise.all([
    page.waitForEvent('popup'),
    page.getByRole('link', { name: /WorkspaceEmail/ }).click(),
  ])
  await opened.getByRole('article').getByRole('heading', { name: 'Look at this' }).waitFor()
})

test('in a Persian mail, an English quote reads from left to right', async () => {
  const page = await visit(addressOf('post-2'), { person: 'ada' }, server)
  const letter = page.getByRole('article')
  const directionOf = (text: string) => letter.getByText(text).evaluate(element => getComputedStyle(element).direction)
  await letter.getByText('سلام').waitFor()
  expect([await directionOf('سلام'), await directionOf('Could you')]).toEqual(['rtl', 'ltr'])
})

test('a colleague reads what somebody has written in the same columns, and answers with them', async () => {
  const page = await visit(addressOf('post-1'), { person: 'ada', language: 'en' }, server)
  /** Where the second column begins, in each line. */
  const columnIn = (letter: Locator) =>
    letter.getByText(/^(Lamp|Pier)\s/).evaluateAll(lines =>
      lines.map(line => {
        const range = document.createRange()
        range.selectNodeContents(line)
        range.setStart(line.firstChild!, 'Lamp\t'.length)
        return range.getBoundingClientRect().left
      }),
    )
  const letter = page.getByRole('article')
  await letter.getByText('Pier').waitFor()
  const [lamps, piers] = await columnIn(letter)
  expect(lamps).toBe(piers)
  await letter.getByRole('button', { name: 'Reply', exact: true }).click()
  const answer = page.getByRole('region', { name: 'New email' })
  await answer.getByText('Henrik Lund wrote:').click()
  await answer.getByText('Pier').waitFor()
  const quoted = await columnIn(answer)
  expect(quoted).toEqual([quoted[0], quoted[0]])
})
