import { expect, onTestFinished, test } from 'vitest'
import { startChannelHost } from '#tests/channelHost.ts'
import { openCrmServer } from '#tests/crmServer.ts'
import { ask, visit } from '#tests/journey.ts'
import { smsKeys } from '#tests/smsHost.ts'

test('somebody connects an SMS account, and reads what comes in there', async () => {
  const host = await startChannelHost()
  onTestFinished(() => void host.stop())
  const server = await openCrmServer(host.settings)
  onTestFinished(() => server.stop())
  const ada = await visit('/CRM?section=panels', { person: 'ada' }, server)
  await ada.getByRole('button', { name: 'Connect panel' }).click()
  const credentials = ada.getByRole('dialog', { name: 'Connect panel' })
  await credentials.getByLabel('Panel username').fill(smsKeys.FARAPAYAMAK.username)
  await credentials.getByLabel('Panel API key').fill('guessed')
  await credentials.getByRole('button', { name: 'Connect and check' }).click()
  await credentials.getByText('The service does not let us in with this key.').waitFor()
  await credentials.getByLabel('Panel API key').fill(smsKeys.FARAPAYAMAK.apiKey)
  await credentials.getByRole('button', { name: 'Connect and check' }).click()

  const lines = ada.getByRole('dialog', { name: 'Account verified' })
  await lines.getByLabel('30001').check()
  await lines.getByRole('button', { name: 'Finish connection' }).click()
  await ada.getByRole('button', { name: 'Automatic receiving' }).click()
  const receiving = ada.getByRole('dialog', { name: 'Automatic SMS receiving' })
  await receiving.getByLabel('30001').check()
  await receiving.getByLabel('Enable automatic receiving').check()
  await receiving.getByLabel('Authorize receiving using my current permissions.').check()
  await receiving.getByRole('button', { name: 'Save receiving' }).click()
  await receiving.waitFor({ state: 'hidden' })

  await ada.reload()
  await ada.getByText('Sending enabled · Receiving enabled · Verified').waitFor()
  await ada.getByRole('button', { name: 'Configure' }).click()
  await ada.getByRole('button', { name: 'Replace credentials' }).click()
  await ada.getByRole('dialog', { name: 'Replace credentials' }).waitFor()
  expect(await ada.content()).not.toContain(smsKeys.FARAPAYAMAK.apiKey)
  expect(await ada.getByLabel('Panel API key').inputValue()).toBe('')

  host.sms.write('FARAPAYAMAK', { from: '+989121110000', to: '30001', body: 'Where is my lamp?' })
  await ada.goto(`${server.address}/CRM?section=inbound`)
  await ada.getByRole('button', { name: 'Retrieve latest messages' }).click()
  await ada.getByText('Where is my lamp?').waitFor()

  const create = (name: string, data: object) => ask(ada, 'ada', `/functions/${name}`, data)
  const queue = await create('configureQueue', { name: 'Support', timezone: 'UTC' })
  const contact_points = [{ kind: 'PHONE', value: '+989121110000' }]
  const sara = await create('saveCustomer', { kind: 'PERSON', name: 'Sara', contact_points })
  const about = { customer_id: sara.data.id, queue_id: queue.data.id }
  await create('saveRecord', { kind: 'TICKET', title: 'The oak lamp', ...about })
  await ada.getByRole('button', { name: 'Assign to a record' }).click()
  const assignment = ada.getByRole('dialog', { name: 'Assign message to a record' })
  await assignment.getByText('Sara').waitFor()
  await assignment.getByLabel('Original record', { exact: true }).click()
  await ada.getByRole('option', { name: /The oak lamp/ }).click()
  await assignment.getByRole('button', { name: 'Assign message' }).click()
  await ada.getByText('No messages awaiting review.').waitFor()
  // What led there, such as the notice of a new message, leads on to the ticket.
  const [{ id }] = await ask(ada, 'ada', '/entities/CrmConversation/filter', {})
  await ada.goto(`${server.address}/CRM?section=inbound&conversation=${id}`)
  await ada.getByText('This conversation goes on at “The oak lamp”.').waitFor()
  await ada.getByRole('link', { name: 'Open', exact: true }).click()
  await ada.getByRole('heading', { name: 'The oak lamp' }).waitFor()
  await ada.getByText('Where is my lamp?').first().waitFor()
})
