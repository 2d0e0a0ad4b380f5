import { expect, onTestFinished, test } from 'vitest'
import { startChannelHost } from '#tests/channelHost.ts'
import { openCrmServer } from '#tests/crmServer.ts'
import { visit } from '#tests/journey.ts'
import { smsKeys } from '#tests/smsHost.ts'

const numbers = { mobile: '+989121110000', office: '+989121110009', marek: '+989121110001', leyla: '+989121110002' }

/** A workspace that can write to its customers: Sara has two numbers, and Tom has agreed to nothing. */
async function openShop() {
  const host = await startChannelHost()
  onTestFinished(() => void host.stop())
  const server = await openCrmServer(host.settings)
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
  return { host, server, panel, sara: ids[0]! }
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
  await ada.getByRole('button', { name: 'Exact-purpose consent required 1' }).click()
  await ada.getByText('Tom Weber').waitFor()
  await ada.getByLabel('I reviewed the recipients, the text and the sender.').check()
  await ada.getByRole('button', { name: 'Launch for 3 customers' }).click()
  await ada.getByRole('status').getByText('Ended').waitFor()
  expect(host.heard.map(({ to }) => to).toSorted()).toEqual([numbers.mobile, numbers.marek, numbers.leyla].toSorted())
  expect(host.heard.find(({ to }) => to === numbers.mobile)?.text).toMatch(/^سلام Sara Karimi،/)
  await ada.getByRole('link', { name: 'SMS campaigns' }).last().click()
  await ada.getByText('Free check').waitFor()
})
