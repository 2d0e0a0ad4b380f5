import { join } from 'node:path'
import type { Page } from 'playwright-core'
import { expect, onTestFinished, test, vi } from 'vitest'
import { type Database, openDatabase } from '#server/core/database/database.ts'
import { startChannelHost } from '#tests/channelHost.ts'
import { openCrmServer } from '#tests/crmServer.ts'
import { visit } from '#tests/journey.ts'
import { smsKeys } from '#tests/smsHost.ts'

const numbers = { mobile: '+989121110000', office: '+989121110009', marek: '+989121110001', leyla: '+989121110002' }

/** Whether Bea, who uses the CRM, may send campaigns. */
const letSend = (database: Database, isAllowed: boolean) =>
  database.query(`update record set doc = jsonb_set(doc, '{permissions}', $1) where id = 'member-bea'`, [
    JSON.stringify(['crm.access', ...(isAllowed ? ['crm.campaigns'] : [])]),
  ])

/** A workspace that can write to its customers: Sara has two numbers, and Tom has agreed to nothing. */
async function openShop() {
  const host = await startChannelHost()
  onTestFinished(() => void host.stop())
  const server = await openCrmServer(host.settings, database => letSend(database, true))
  onTestFinished(() => server.stop())
  const people = [
    ['Sara Karimi', [numbers.mobile, numbers.office]],
    ['Marek Nowak', [numbers.marek]],
    ['Leyla Kaya', [numbers.leyla]],
    ['Tom Weber', ['+989121110003']],
  ] as const
  const ids: string[] = []
  for (const [name, own] of people) {
    const contact_points = own.map(value => ({ kind: 'PHONE', value }))
    const { id: customer_id } = await server.call('saveCustomer', { kind: 'PERSON', name, contact_points })
    ids.push(customer_id)
    if (name === 'Tom Weber') continue
    for (const contact_key of own)
      await server.call('saveConsent', {
        customer_id,
        contact_key,
        channel: 'SMS',
        purpose: 'MARKETING',
        status: 'OPTED_IN',
        evidence: 'Said so in the shop.',
      })
  }
  const persons = { operator: 'AND', conditions: [{ field: 'kind', op: 'is', value: 'PERSON' }] }
  await server.call('saveSegment', {
    name: 'All people',
    visibility: 'WORKSPACE',
    definition: { customers: persons, records: [] },
  })
  const body = 'سلام {{customer.name}}، چراغ شما را رایگان بازدید می‌کنیم. لغو: «لغو» را بفرستید.'
  await server.call('saveMessageTemplate', { name: 'بازدید رایگان', purpose: 'MARKETING', locale: 'fa', body })
  const panel = await server.call('connectPanel', { provider: 'FARAPAYAMAK', credentials: smsKeys.FARAPAYAMAK })
  await server.call('savePanel', { id: panel.id, enabled: true, allowedSenderLines: ['30001'] })
  await server.call('saveReceiving', { panel_id: panel.id, enabled: true, lines: ['30001'], runAsMe: true })
  /** What stands in the lists that somebody reads. */
  const list = async (path: string) => {
    const headers = { authorization: 'Bearer ada', 'x-workspace-id': 'workspace' }
    return (await fetch(`${server.address}/api/entities/${path}`, { headers })).json()
  }
  return { host, server, list, panel, sara: ids[0]! }
}

test('somebody writes to a segment in Persian, and chooses which number of a customer is meant', async () => {
  const { host, server } = await openShop()
  const ada = await visit('/CRM?section=campaigns', { person: 'ada' }, server)
  await ada.getByRole('button', { name: 'New campaign' }).first().click()
  const editor = ada.getByRole('dialog', { name: 'New campaign' })
  await editor.getByLabel('Campaign name').fill('Free check')
  const choose = async (label: string, option: RegExp) => {
    await editor.getByLabel(label).click()
    await ada.getByRole('option', { name: option }).click()
  }
  await choose('Existing customer segment', /All people/)
  await choose('Shared template version', /بازدید رایگان/)
  await choose('SMS panel', /Farapayamak/)
  await choose('Verified sender line', /30001/)
  await editor.getByRole('button', { name: 'Save campaign definition' }).click()
  await ada.getByRole('button', { name: 'Review audience' }).click()
  const sara = ada.getByRole('article', { name: 'Sara Karimi' })
  await sara.getByText('Multiple phones; choose one exact contact').waitFor()
  await sara.getByRole('radio', { name: numbers.mobile }).check()
  await ada.getByRole('region', { name: 'Will receive it' }).getByText('Sara Karimi').waitFor()
  await ada.getByRole('button', { name: 'Exact-purpose consent required 1' }).click()
  await ada.getByText('Tom Weber').waitFor()
  await ada.getByLabel('I have checked the recipients, the text and the sender.').check()
  await ada.getByRole('button', { name: 'Launch for 3 customers' }).click()
  await ada.getByRole('status').getByText('Ended').waitFor()
  expect(host.heard.map(({ to }) => to).toSorted()).toEqual([numbers.mobile, numbers.marek, numbers.leyla].toSorted())
  expect(host.heard.find(({ to }) => to === numbers.mobile)?.text).toMatch(/^سلام Sara Karimi،/)
  await ada.getByRole('link', { name: 'SMS campaigns' }).last().click()
  await ada.getByText('Free check').waitFor()
})

/** A campaign that somebody has reviewed, and the page where it is launched. */
async function review({ server, list, panel }: Awaited<ReturnType<typeof openShop>>) {
  const [[segment], [version]] = await Promise.all([list('CrmSegment'), list('CrmMessageTemplateVersion?version=1')])
  const campaign = await server.call('saveCampaign', {
    channel: 'SMS',
    name: 'Free check',
    purpose: 'MARKETING',
    segment_id: segment.id,
    template_version_id: version.id,
    connection_id: panel.id,
    sender_line: '30001',
  })
  const run = await server.call('reviewAudience', { campaign_id: campaign.id })
  const { rows } = await server.call('listRecipientsOfRun', { run_id: run.id, group: 'CHOICE' })
  const place = { run_id: run.id, recipient_id: rows[0].id }
  const options = await server.call('listContactOptions', place)
  const { customer_id } = options[0]
  await server.call('chooseContact', { ...place, customer_id, contact_key: numbers.mobile })
  return { campaign, page: `/CRM?section=campaigns&campaign=${campaign.id}` }
}
async function launch(page: Page) {
  await page.getByLabel('I have checked the recipients, the text and the sender.').check()
  await page.getByRole('button', { name: 'Launch for 3 customers' }).click()
}

test('answers to a campaign go to a ticket, “لغو” ends it for whoever writes that, and a lost answer is looked up', async () => {
  const shop = await openShop()
  const { host, server, list, panel, sara } = shop
  const { page } = await review(shop)
  const ada = await visit(page, { person: 'ada' }, server)
  // The provider has no time yet, and Leyla wants nothing more.
  host.hooks.answer = (request, response) => {
    const isText = !!request.url?.endsWith('SendSMS/SendSMS')
    if (isText) response.writeHead(429).end()
    return isText
  }
  await launch(ada)
  await ada.getByText(/^It goes on by itself/).waitFor()
  await ada.getByRole('tab', { name: 'Audience' }).click()
  await ada.getByRole('button', { name: 'Open this run' }).click()
  const [inbox] = await list('CrmInbox')
  const hear = async (from: string, body: string) => {
    host.sms.write('FARAPAYAMAK', { from, to: '30001', body })
    await server.call('fetchInbox', { inbox_id: inbox.id, index: 0 })
  }
  await hear(numbers.leyla, 'لغو')
  host.hooks.losesNext = true
  host.hooks.answer = undefined
  await ada.getByText('Ended').waitFor()
  await ada.getByRole('button', { name: 'Opted out 1' }).click()
  await ada.getByText('Leyla Kaya').waitFor()
  expect(host.heard.map(({ to }) => to).toSorted()).toEqual([numbers.mobile, numbers.marek].toSorted())

  await ada.getByRole('button', { name: 'Outcome unknown 1' }).click()
  await ada.getByRole('button', { name: /Not sent again/ }).click()
  await ada.getByRole('button', { name: 'Review send outcome' }).click()
  const form = ada.getByRole('dialog', { name: 'Review send outcome' })
  await form.getByLabel('Exact provider message ID').fill('1234567890123456')
  await form.getByLabel('Review evidence').fill('It stands in the panel.')
  await form.getByLabel(/^I matched the original panel/).check()
  await form.getByRole('button', { name: 'Record outcome and evidence' }).click()
  await ada
    .getByRole('dialog', { name: 'Accepted by the provider' })
    .getByRole('button', { name: 'Close' })
    .last()
    .click()
  await ada.getByRole('button', { name: 'Accepted by the provider 2' }).waitFor()
  expect(host.heard).toHaveLength(2)

  const queue = await server.call('configureQueue', { name: 'Support', timezone: 'UTC' })
  const lamp = { kind: 'TICKET', title: 'The oak lamp', customer_id: sara, queue_id: queue.id }
  const ticket = await server.call('saveRecord', lamp, 'bea')
  await server.call('savePanel', { id: panel.id, owner_email: 'bea@example.com' })
  await hear(numbers.mobile, 'Yes, please.')
  const bea = await visit('/CRM?section=inbound', { person: 'bea', language: 'fa', width: 390 }, server)
  await bea.getByRole('listitem', { name: 'Sara Karimi' }).getByRole('button', { name: 'اتصال به پرونده' }).click()
  const assignment = bea.getByRole('dialog')
  await assignment.getByRole('combobox').last().click()
  await bea.getByRole('option', { name: /The oak lamp/ }).click()
  await assignment.getByRole('button', { name: 'اتصال پیام' }).click()
  await assignment.waitFor({ state: 'hidden' })
  await hear(numbers.mobile, 'On Monday?')
  await ada.goto(`${server.address}/CRM?section=tickets&record=${ticket.id}`)
  await ada.getByText('On Monday?').first().waitFor()
  // What she has answered stands there too.
  await ada
    .getByText(/چراغ شما را رایگان بازدید می‌کنیم/)
    .first()
    .waitFor()
})

test('a campaign is launched once, by people who may', async () => {
  const shop = await openShop()
  const { host, server, list } = shop
  const { campaign, page } = await review(shop)
  const people = { campaign_id: campaign.id, owner_email: 'ada@example.com', team_id: null }
  await server.call('shareCampaign', { ...people, reader_emails: [], editor_emails: ['bea@example.com'] })
  const ada = await visit(page, { person: 'ada' }, server)
  const bea = await visit(page, { person: 'bea' }, server)
  await bea.getByLabel('I have checked the recipients, the text and the sender.').check()
  // The server hears of it, and nobody hears the answer.
  await ada.route('**/functions/launchRun', async route => {
    await route.fetch()
    await route.abort()
  })
  await launch(ada)
  await vi.waitFor(async () => expect(host.heard).toHaveLength(3), { timeout: 30_000 })
  await ada.unroute('**/functions/launchRun')
  await ada.reload()
  await ada.getByText('Ended').first().waitFor()
  expect(await list(`CrmCampaignRun?campaign_id=${campaign.id}`)).toHaveLength(1)
  const [run] = await list('CrmCampaignRun')
  const again = { run_id: run.id, revision: run.record_revision }
  await expect(server.call('launchRun', again, 'bea')).rejects.toThrow('CAMPAIGN_ON_ITS_WAY')

  // Whoever only reads it sees what became of it, and others find nothing.
  await server.call('shareCampaign', { ...people, reader_emails: ['bea@example.com'], editor_emails: [] })
  await bea.reload()
  await bea.getByRole('tab', { name: 'Audience' }).click()
  await bea.getByText('Nobody has checked yet who gets it').waitFor()
  expect(await bea.getByRole('button', { name: 'Review audience' }).count()).toBe(0)
  await expect(server.call('reviewAudience', { campaign_id: campaign.id }, 'bea')).rejects.toThrow('FORBIDDEN')
  await server.restart(async folder => {
    const database = await openDatabase(join(folder, 'database'))
    await letSend(database, false)
    await database.close()
  })
  const other = await visit('/CRM?section=panels', { person: 'bea' }, server)
  await other.getByText('SMS templates').waitFor()
  expect(await other.getByText('SMS campaigns').count()).toBe(0)
  await other.goto(`${server.address}${page}`)
  await other.getByText('This campaign was deleted, or is not shared with you.').waitFor()
  await expect(server.call('listRecipientsOfRun', { run_id: run.id }, 'bea')).rejects.toThrow(/FORBIDDEN|NOT_FOUND/)
})
