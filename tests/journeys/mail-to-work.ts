import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { createTransport, type SendMailOptions } from 'nodemailer'
import { afterAll, beforeAll, test } from 'vitest'
import { openServer } from '#tests/app.ts'
import { ask, visit } from '#tests/journey.ts'
import { startMailHost } from '#tests/mailHost.ts'
import { startNameServer } from '#tests/nameServer.ts'
import { addTask, taskRow } from '#tests/taskList.ts'

const folder = mkdtempSync(join(tmpdir(), 'ririda-names-'))
let names: Awaited<ReturnType<typeof startNameServer>>
let host: Awaited<ReturnType<typeof startMailHost>>
let server: Awaited<ReturnType<typeof openServer>>
let port: number
beforeAll(async () => {
  names = await startNameServer(folder)
  names.publish('example.com TXT v=spf1 ip4:127.0.0.1 -all')
  names.publish('_dmarc.example.com TXT v=DMARC1; p=reject')
  host = await startMailHost(names.settings)
  const hosting = host.hosting(['ririda.test'])
  port = JSON.parse(hosting.HOSTED_MAIL).port
  server = await openServer({ ...names.settings, ...host.settings, ...hosting })
})
afterAll(async () => {
  await server?.stop()
  await host?.stop()
  names?.stop()
  rmSync(folder, { recursive: true, force: true })
})

test('whoever asks a channel or a task for its address writes there by email', async () => {
  const page = await visit('about:blank', { person: 'ada' }, server)
  await page.context().grantPermissions(['clipboard-read', 'clipboard-write'])
  /** Writes to the address that was copied. */
  async function write(mail: SendMailOptions) {
    const to = await page.evaluate(() => navigator.clipboard.readText())
    const from = 'ada@example.com'
    const sender = createTransport({ host: '127.0.0.1', port, ignoreTLS: true })
    await sender.sendMail({ from, to, envelope: { from, to }, ...mail })
    sender.close()
  }

  await ask(page, 'ada', '/functions/createChatChannel', {
    workspace_id: 'workspace',
    type: 'GROUP',
    name: 'Harbour',
    isPrivate: false,
  })
  await page.goto('/Chat')
  const channel = page.getByRole('link', { name: 'Harbour' })
  await channel.click()
  await channel.click({ button: 'right' })
  await page.getByRole('menuitem', { name: 'Email to channel' }).click()
  await page.getByText('Address copied').waitFor()
  const photo = { filename: 'pier.png', content: await page.screenshot() }
  await write({ subject: 'Pier 3', text: 'As promised.\n\n> Where is it?', attachments: [photo] })
  await page.getByText('As promised.').last().waitFor()
  await page.getByRole('button', { name: 'Open pier.png' }).waitFor()

  const { id } = await ask(page, 'ada', '/entities/List', { name: 'Quay', space_id: 'studio' })
  await page.goto(`/ListView?list_id=${id}`)
  await addTask(page, 'Paint the pier')
  const task = taskRow(page, 'Paint the pier')
  await task.click({ button: 'right', position: { x: 200, y: 10 } })
  await page.getByRole('menuitem', { name: 'Email to task' }).click()
  await page.getByText('Task email copied').waitFor()
  await write({ subject: 'Paint the pier', text: 'Blue, please.' })
  await task.getByText('Paint the pier').click()
  await page.getByText('Blue, please.').last().waitFor()
})
