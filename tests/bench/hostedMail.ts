import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { setTimeout as pause } from 'node:timers/promises'
import { createTransport } from 'nodemailer'
import { launchBrowser, openPage, startServer } from '#tests/app.ts'
import { openCalls } from '#tests/benchCalls.ts'
import { hasDovecot } from '#tests/dovecot.ts'
import { startMailHost } from '#tests/mailHost.ts'
import { startNameServer } from '#tests/nameServer.ts'
import type { Piece } from '#tests/openBench.ts'
import { startPulse } from '#tests/startPulse.ts'

const MAILS_IN_SECOND = 20

/** Other servers hand mail over to ours: how soon it shows, and whether all of a crowd of mails arrives while others work on. */
const measureHostedMail: Piece = async ({ count, report }) => {
  if (!hasDovecot()) return report('mails that could be sent without Dovecot', 0, 'mails')
  const folder = mkdtempSync(join(tmpdir(), 'ririda-names-'))
  const names = await startNameServer(folder)
  const host = await startMailHost(names.settings)
  const hosting = host.hosting(['ririda.test'])
  const server = await startServer({ ...host.settings, ...names.settings, ...hosting, PREVIEW_ACCOUNTS: '*' })
  const browser = await launchBrowser()
  const to = 'ada@ririda.test'
  const { port } = JSON.parse(hosting.HOSTED_MAIL)
  const sender = createTransport({
    host: '127.0.0.1',
    port,
    ignoreTLS: true,
    pool: true,
    maxConnections: 10,
    maxMessages: Infinity,
  })
  const send = (subject: string) =>
    sender.sendMail({ from: 'ben@mail.test', to, subject, text: 'Look at this. '.repeat(200) })
  try {
    const ada = openCalls(server.address, 'ada')
    const call = async <Answer>(name: string, input: object = {}) =>
      (JSON.parse(await ada('POST', `/functions/${name}`, input)) as { data: Answer }).data
    const { resource_id } = await call<{ resource_id: string }>('reserveHostedAddress', {
      platformDomainId: 'ririda.test',
      kind: 'PERSONAL',
      localPart: 'ada',
      name: 'Ada',
      ownerUserId: 'ada',
      allowedUserIds: [],
    })
    const operation = { resource_id, revision: 1, kind: 'MAILBOX_CREATE' }
    const { reviewHash } = await call<{ reviewHash: string }>('reviewHostedOperation', operation)
    await call('operateHostedResource', { ...operation, reviewHash })

    const page = await openPage(browser, server.address, { person: 'ada' })
    await send('First')
    await page.goto('/WorkspaceEmail')
    const row = (subject: string) => page.locator('.mail-row').filter({ hasText: subject }).waitFor({ timeout: 60_000 })
    await row('First')
    const waits: number[] = []
    for (let mail = 0; mail < count(10); mail++) {
      await pause(count(2000))
      const start = performance.now()
      await send(`Letter ${mail}.`)
      await row(`Letter ${mail}.`)
      waits.push(performance.now() - start)
    }
    report('the slowest of 10 mails stands in an open inbox after', Math.max(...waits), 'ms', { atMost: 2000 })

    const pulse = startPulse(server.address)
    await pause(1000)
    await pulse.longest()
    await pause(count(20) * 1000)
    report('longest wait of others while no mail comes', await pulse.longest(), 'ms')
    const mails = count(60) * MAILS_IN_SECOND
    const sending: Promise<unknown>[] = []
    const begun = performance.now()
    for (let mail = 0; mail < mails; mail++) {
      sending.push(send(`Crowd ${mail}.`))
      await pause(Math.max(0, begun + (mail * 1000) / MAILS_IN_SECOND - performance.now()))
    }
    await Promise.all(sending)
    report(`longest wait of others, with ${MAILS_IN_SECOND} mails a second`, await pulse.longest(), 'ms', {
      atMost: 50,
    })
    const arrived = async () => {
      const counts = await ada('POST', '/entities/RetrievedMessage/count', { field: 'connectionId' })
      return Object.values(JSON.parse(counts) as Record<string, number>).reduce((sum, count) => sum + count, 0)
    }
    const all = 1 + waits.length + mails
    for (let second = 0; second < 120 && (await arrived()) < all; second++) await pause(1000)
    report('… until all of them are there', (performance.now() - begun) / 1000 - mails / MAILS_IN_SECOND, 's')
    report('… lost or doubled', Math.abs((await arrived()) - all), 'mails', { atMost: 0 })
    await pulse.stop()
  } finally {
    sender.close()
    await browser.close()
    await server.stop()
    await host.stop()
    names.stop()
    rmSync(folder, { recursive: true })
  }
}
export default measureHostedMail
