import { createTransport, type SendMailOptions } from 'nodemailer'
import { expect, onTestFinished, test } from 'vitest'
import { startServer } from '#tests/app.ts'
import { hasDovecot } from '#tests/dovecot.ts'
import { ask, makeFolder, visit } from '#tests/journey.ts'
import { mailPassword, startMailHost } from '#tests/mailHost.ts'
import { readMail } from '#tests/mails.ts'
import { startNameServer } from '#tests/nameServer.ts'

test.runIf(hasDovecot())(
  'a mailbox answers for somebody who is away, sends mail on, and keeps back what may be forged',
  async () => {
    const names = await startNameServer(makeFolder())
    onTestFinished(() => void names.stop())
    const host = await startMailHost(names.settings)
    onTestFinished(() => host.stop())
    const DATA_DIR = makeFolder()
    const hosting = { ...host.settings, ...names.settings, ...host.hosting(['ririda.test']) }
    const server = await startServer({ ...hosting, PREVIEW_ACCOUNTS: '*', DATA_DIR })
    onTestFinished(() => server.stop())

    // How somebody gets an address, and connects another one, are ways of their own. Members hear less of what changes than admins.
    const page = await visit('about:blank', { person: 'bea' }, server)
    const call = async (name: string, input: object, person = 'bea') =>
      (await ask(page, person, `/functions/${name}`, input)).data
    const address = {
      platformDomainId: 'ririda.test',
      kind: 'PERSONAL',
      localPart: 'ana',
      name: 'Ana',
      ownerUserId: 'bea',
      allowedUserIds: [],
    }
    const { resource_id } = await call('reserveHostedAddress', address, 'ada')
    const create = { resource_id, revision: 1, kind: 'MAILBOX_CREATE' }
    const { reviewHash } = await call('reviewHostedOperation', create, 'ada')
    await call('operateHostedResource', { ...create, reviewHash }, 'ada')
    const { imap, smtp } = await host.endpointsOf('ana@mail.test')
    const password = mailPassword
    const { connection_id, revision } = await call('saveMailboxConnection', {
      name: 'Ana',
      kind: 'PERSONAL',
      account: { address: 'ana@mail.test', imap: { ...imap, password }, smtp: { ...smtp, password } },
      allowedUserIds: [],
      allowedTeamIds: [],
    })
    await call('verifyMailboxConnection', { connection_id, revision })
    await call('requestSender', { connection_id, revision })
    const [code] = /^[\w-]{32}$/m.exec((await readMail(DATA_DIR, 'ana@mail.test')).text)!
    await call('confirmSender', { connection_id, revision, code })

    const ben = createTransport({
      ...(await host.endpointsOf('ben@mail.test')).smtp,
      auth: { user: 'ben@mail.test', pass: mailPassword },
      ignoreTLS: true,
    })
    const write = (subject: string, more: SendMailOptions = {}) =>
      ben.sendMail({
        from: 'ben@mail.test',
        to: 'ana@ririda.test',
        envelope: { from: 'ben@mail.test', to: 'ana@ririda.test' },
        subject,
        text: subject,
        ...more,
      })
    const subjectsAt = async (address: string) => {
      const mailbox = await host.open(address)
      await mailbox.mailboxOpen('INBOX', { readOnly: true })
      const mails = await mailbox.fetchAll('1:*', { envelope: true })
      await mailbox.logout()
      return mails.map(({ envelope }) => envelope?.subject)
    }

    await page.goto('/Settings?section=email')
    const press = (name: string) => page.getByRole('button', { name, exact: true }).click()
    const openRules = () => press('Automatic replies and forwarding')
    const field = (name: string) => page.getByRole('textbox', { name, exact: true })
    const confirm = async () => {
      await press('Confirm')
      await page.getByRole('dialog', { name: 'Review the change' }).waitFor({ state: 'detached' })
    }
    await openRules()
    await field('Reply subject').fill('Away')
    await field('Reply message').fill('Back next week.')
    await press('Review vacation reply')
    await page.getByText('Back next week.').last().waitFor()
    await confirm()
    await page.getByText('Automatic replies are active.').waitFor()
    await write('Night boats')
    await write('Day boats')
    await write('News', { headers: { 'List-Id': 'News <news.shop.test>' } })

    await page.getByRole('tab', { name: 'Forwarding' }).click()
    await page.getByRole('combobox', { name: 'Verified forwarding destination' }).click()
    await page.getByRole('option', { name: 'ana@mail.test' }).click()
    await press('Review forwarding')
    await confirm()
    await page.getByText('A local copy is kept.').waitFor()
    await write('Boats for both')
    await expect.poll(() => subjectsAt('ana@mail.test')).toContain('Boats for both')

    names.publish('bank.test TXT v=spf1 -all')
    names.publish('_dmarc.bank.test TXT v=DMARC1; p=reject')
    await write('Your account', { from: 'boss@bank.test' })
    await page.getByRole('tab', { name: 'Quarantine' }).click()
    const waiting = page.getByRole('combobox', { name: 'Choose a quarantined message' })
    await expect
      .poll(async () => {
        await press('Refresh quarantine')
        return waiting.isVisible()
      })
      .toBe(true)
    await waiting.click()
    await page.getByRole('option', { name: /Your account/ }).click()
    await press('Release to this mailbox')
    await confirm()
    await page.getByText('No quarantined messages on this page.').waitFor()

    await page.goto('/WorkspaceEmail')
    await page.getByRole('navigation', { name: 'Email' }).getByRole('link', { name: 'ana@ririda.test' }).click()
    const mails = page.getByRole('region', { name: 'Email messages' }).getByRole('article')
    for (const subject of ['Night boats', 'Day boats', 'News', 'Boats for both', 'Your account'])
      await mails.filter({ hasText: subject }).waitFor()
    expect((await subjectsAt('ben@mail.test')).filter(subject => subject === 'Away')).toHaveLength(1)
  },
)
