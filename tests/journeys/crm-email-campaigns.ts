import { expect, onTestFinished, test } from 'vitest'
import { openCrmServer } from '#tests/crmServer.ts'
import { visit } from '#tests/journey.ts'
import { mailPassword, startMailHost } from '#tests/mailHost.ts'
import { readMail } from '#tests/mails.ts'

const COUNT = 5000

/** A workspace with so many customers who have agreed to marketing by email, and the mailbox from which it leaves. */
async function openShop() {
  const host = await startMailHost()
  onTestFinished(() => host.stop())
  const server = await openCrmServer(host.settings, async database => {
    await database.query(
      `with reader as (
        select n, 'reader-' || n id, 'reader' || n || '@post.test' address, case n when 7 then 'Sara' else 'Reader ' || n end name
        from generate_series(1, $1) n
      ), customer as (
        insert into record (kind, id, home, parent, place, author, doc, keys)
        select 'CrmCustomer', id, 'workspace', 'workspace', 'workspace', 'ada@example.com', jsonb_build_object(
          'kind', 'PERSON', 'name', name, 'owner_email', 'ada@example.com', 'contact_keys', jsonb_build_array(address),
          'contact_points', jsonb_build_array(jsonb_build_object('kind', 'EMAIL', 'value', address, 'normalized_value', address))
        ), array['contact_keys:' || address] from reader
      ) insert into record (kind, id, home, parent, place, author, doc, keys)
      select 'CrmConsent', 'consent-' || n, 'workspace', 'workspace', 'workspace', 'ada@example.com', jsonb_build_object(
        'customer_id', id, 'contact_key', address, 'channel', 'EMAIL', 'purpose', 'MARKETING', 'status', 'OPTED_IN',
        'evidence', 'On a card in the shop', 'permitted_at', '2026-01-01T00:00:00.000Z'
      ), array['contact_key:' || address] from reader`,
      [COUNT],
    )
    await database.query('vacuum analyze record')
  })
  onTestFinished(() => server.stop())
  return { host, server }
}

/** Ada connects a mailbox that campaigns may use, and shows that its address is hers. */
async function connectMailbox({ host, server }: Awaited<ReturnType<typeof openShop>>) {
  const address = 'sales@mail.test'
  const { imap, smtp } = await host.endpointsOf(address)
  const { connection_id, revision } = await server.call('saveMailboxConnection', {
    name: 'Linden',
    kind: 'PERSONAL',
    account: { address, imap: { ...imap, password: mailPassword }, smtp: { ...smtp, password: mailPassword } },
    allowedUserIds: [],
    allowedTeamIds: [],
    allowedPurposes: ['CORRESPONDENCE', 'MARKETING'],
  })
  await server.call('requestSender', { connection_id, revision })
  const [code] = /^[\w-]{32}$/m.exec((await readMail(server.DATA_DIR, address)).text)!
  await server.call('confirmSender', { connection_id, revision, code })
  return connection_id as string
}

test('a campaign with two texts goes on after a pause and a restart, and everybody gets one mail', async () => {
  const shop = await openShop()
  const { host, server } = shop
  const call = (name: string, input: object) => server.call(name, input)
  const connection_id = await connectMailbox(shop)
  const definition = { customers: null, records: [] }
  const segment = await call('saveSegment', { name: 'Everybody', visibility: 'WORKSPACE', definition })
  const versions: string[] = []
  for (const subject of ['Warm light', 'Your lamp']) {
    const template = { name: subject, purpose: 'MARKETING', locale: 'en', subject, body: 'Hello {{customer.name}}!' }
    const { id } = await call('saveEmailTemplate', template)
    const headers = { authorization: 'Bearer ada', 'x-workspace-id': 'workspace' }
    const address = `${server.address}/api/entities/CrmEmailTemplateVersion?definition_id=${id}`
    const [version] = (await (await fetch(address, { headers })).json()) as { id: string }[]
    versions.push(version!.id)
  }
  const [variantA, variantB] = versions
  const { id: campaign_id } = await call('saveCampaign', {
    channel: 'EMAIL',
    name: 'Winter',
    purpose: 'MARKETING',
    segment_id: segment.id,
    template_version_id: variantA,
    connection_id,
  })
  await call('saveCampaignExperiment', { campaign_id, experiment: { variantA, variantB, percentA: 50 } })

  const place = `/CRM?section=email-campaigns&campaign=${campaign_id}`
  const before = await visit(place, { person: 'ada' }, server)
  await before.getByRole('button', { name: 'Review audience' }).click()
  await before.getByLabel('I have checked the recipients, the text and the sender.').check()
  await before.getByRole('button', { name: 'Launch for 5,000 customers' }).click()
  await expect.poll(() => host.sent.length, { timeout: 60_000 }).toBeGreaterThan(100)
  await before.getByRole('button', { name: 'Pause campaign run' }).click()
  await before.getByRole('button', { name: 'Confirm pause' }).click()
  await before.getByRole('status').getByText('Paused', { exact: true }).waitFor()
  await before.getByRole('button', { name: /^Submitting/ }).waitFor({ state: 'detached' })
  expect(host.sent.length).toBeLessThan(COUNT)
  await server.restart(() => {})

  const ada = await visit(`${place}&tab=runs`, { person: 'ada' }, server)
  await ada.getByRole('button', { name: 'Review remaining recipients' }).click()
  await ada.getByLabel(/^I reviewed the original remaining recipients/).check()
  await ada.getByRole('button', { name: 'Resume reviewed original recipients' }).click()
  await ada.getByRole('status').getByText('Ended').waitFor({ timeout: 240_000 })
  expect(new Set(host.sent.map(({ to }) => to[0])).size).toBe(COUNT)
  expect(host.sent).toHaveLength(COUNT)
  const ofFirst = host.sent.filter(({ message }) => message.includes('Subject: Warm light')).length
  expect(ofFirst).toBeGreaterThan(COUNT * 0.4)
  expect(ofFirst).toBeLessThan(COUNT * 0.6)

  const mail = host.sent.find(({ to }) => to[0] === 'reader7@post.test')!.message.replaceAll('=\r\n', '')
  const token = /OptOut\?token=(?:3D)?([\w-]{43})/.exec(mail)![1]!
  const sara = await visit(`/OptOut?token=${token}`, {}, server)
  await sara.getByRole('button', { name: 'Unsubscribe' }).click()
  await sara.getByText('You get no more of them.').waitFor()
  await ada.getByLabel('Find a recipient').fill('Sara')
  await ada.getByText(/Opted out/).waitFor()
}, 400_000)
