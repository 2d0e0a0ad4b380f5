import { createTransport } from 'nodemailer'
import { expect, onTestFinished, test } from 'vitest'
import type { RecordOf } from '#common/core/records.ts'
import { setUpDns } from '#common/email/domains/dnsSetup.ts'
import { type ServerProcess, startServer } from '#tests/app.ts'
import { hasDovecot } from '#tests/dovecot.ts'
import { ask, makeFolder, visit } from '#tests/journey.ts'
import { mailPassword, startMailHost } from '#tests/mailHost.ts'
import { startNameServer } from '#tests/nameServer.ts'

test.runIf(hasDovecot())(
  'people write to an address on our own domain, which answers them, and nothing is lost while the server is down',
  async () => {
    const names = await startNameServer(makeFolder())
    onTestFinished(() => void names.stop())
    const host = await startMailHost(names.settings)
    onTestFinished(() => host.stop())
    const DATA_DIR = makeFolder()
    const start = () =>
      startServer({
        ...host.settings,
        ...names.settings,
        ...host.hosting(['ririda.test']),
        PREVIEW_ACCOUNTS: '*',
        DATA_DIR,
      })
    let server: ServerProcess = await start()
    try {
      const page = await visit('/WorkspaceEmail', { person: 'ada' }, server)
      const press = (name: string) => page.getByRole('button', { name, exact: true }).click()
      const field = (name: string) => page.getByRole('textbox', { name, exact: true })
      const call = async (name: string, input: object) => (await ask(page, 'ada', `/functions/${name}`, input)).data

      // What her domain's DNS needs is a way of its own.
      const { id: domain_id } = await call('reserveDomain', { name: 'linden.test' })
      const publish = async (domain: RecordOf<'HostedDomain'>, isProof: boolean) => {
        const { records } = setUpDns(domain, { host: 'mx.mail.test', spf: 'ip4:127.0.0.1' }, new Date())
        for (const { purpose, type, name, priority = '', value } of records)
          if ((purpose === 'OWNERSHIP') === isProof) names.publish(`${name} ${type} ${priority} ${value}`)
        return call('observeDomain', { domain_id })
      }
      const proved = await publish(await call('observeDomain', { domain_id }), true)
      const { revision } = await publish(proved, false)
      const operation = { domain_id, revision, operation: 'DOMAIN_ACTIVATE' }
      const { reviewHash } = await call('reviewDomainLifecycle', operation)
      await call('operateDomain', { ...operation, reviewHash })

      await page.getByRole('navigation', { name: 'Email' }).getByRole('link', { name: 'Email Hosting' }).click()
      await press('Add an address')
      await field('Name').fill('Ana')
      await field('Address name').fill('ana')
      await page.getByRole('combobox', { name: 'Verified workspace domain' }).click()
      await page.getByRole('option', { name: 'linden.test' }).click()
      await page.getByRole('checkbox', { name: 'I reviewed this address and explicit ownership.' }).check()
      await press('Reserve address')
      await press('Create mailbox')
      await page.getByRole('dialog', { name: 'Create mailbox' }).getByRole('button', { name: 'Create mailbox' }).click()
      await page.getByRole('dialog').getByText('Active').waitFor()
      await page.keyboard.press('Escape')
      await page.goto('/WorkspaceEmail')

      const { smtp } = await host.endpointsOf('ben@mail.test')
      const ben = createTransport({ ...smtp, auth: { user: smtp.username, pass: mailPassword }, ignoreTLS: true })
      const write = (subject: string) =>
        ben.sendMail({ from: 'ben@mail.test', to: 'ana@linden.test', subject, text: subject })
      await write('Night boats')
      const mails = page.getByRole('region', { name: 'Email messages' }).getByRole('article')
      await mails.getByRole('button', { name: 'Night boats' }).click()
      await press('Reply')
      await page.getByRole('textbox', { name: 'Email message' }).click()
      await page.keyboard.type('At nine')
      await press('Review')
      await page.getByRole('checkbox', { name: 'I reviewed the recipients' }).check()
      await press('Send')
      const inbox = await host.open('ben@mail.test')
      const answers = async () => {
        await inbox.mailboxOpen('INBOX', { readOnly: true })
        return (await inbox.search({ from: 'ana@linden.test', header: { 'dkim-signature': 'd=linden.test' } })) || []
      }
      await expect.poll(answers).toHaveLength(1)
      await inbox.logout()

      // It ends in the middle of its work, and comes back.
      const sent = Array.from({ length: 10 }, (_, at) => `Boat ${at}`)
      for (const subject of sent.slice(0, 5)) await write(subject)
      await server.stop('SIGKILL')
      for (const subject of sent.slice(5)) await write(subject)
      server = await start()
      const again = await visit('/WorkspaceEmail', { person: 'ada' }, server)
      const rows = again.getByRole('region', { name: 'Email messages' }).getByRole('article')
      for (const subject of sent) await expect.poll(() => rows.filter({ hasText: subject }).count()).toBe(1)
      expect(await rows.count()).toBe(11)
    } finally {
      await server.stop()
    }
  },
)
