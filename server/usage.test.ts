import { afterAll, expect, test } from 'vitest'
import { completeSettings } from '#common/notifications/settings.ts'
import type { SmsUsage } from '#common/usage/functions.ts'
import account from '#server/account/feature.ts'
import { updateAccount } from '#server/core/accounts/accounts.ts'
import inbox from '#server/inbox/feature.ts'
import notifications from '#server/notifications/feature.ts'
import { notify } from '#server/notifications/shared/notify.ts'
import usage from '#server/usage/feature.ts'
import workspaces from '#server/workspaces/feature.ts'
import { startChannelHost } from '#tests/channelHost.ts'
import { openTestDoor } from '#tests/door.ts'
import { readMail } from '#tests/mails.ts'
import { readWhole } from '#tests/people.ts'
import { smsKeys } from '#tests/smsHost.ts'

const features = [account, inbox, notifications, usage, workspaces]
const host = await startChannelHost()
afterAll(host.stop)
const settings = { ...host.settings, SMS: 'files', SMS_MONTHLY_PARTS: '5' }
const { call, database, door, folder } = await openTestDoor(features, settings)
const ask = async (person: string, name: string, input: object = {}) => {
  const answer = await call(person, `POST /functions/${name}`, input)
  return answer.data ?? answer
}
const path = '/workspaces/workspace/sms'
const save = (change: object) => call('ada', `PUT ${path}`, change)
const credentials = smsKeys.FARAPAYAMAK

test('a workspace sends text messages from a line of its own, within its allowance', async () => {
  const connect = (key: object) => save({ provider: 'FARAPAYAMAK', credentials: { ...credentials, ...key } })
  expect(await connect({ apiKey: 'guessed' })).toBe('409 SERVICE_REFUSED')
  expect(await connect({ apiKey: '' })).toBe('400 SMS_CREDENTIALS')
  const [panel] = (await connect({})).panels
  expect((await connect({})).panels).toMatchObject([{ id: panel.id, senderLines: ['30001', '30002'] }])
  const use = async (senderLine: string, revision?: string) => {
    const [now] = (await call('ada', `GET ${path}`)).panels
    return save({ panel_id: panel.id, revision: revision ?? now.record_revision, senderLine })
  }
  expect(await use('40001')).toBe('400 WRONG_INPUT')
  expect(await use('30002', panel.record_revision)).toBe('409 STALE')
  expect(await use('30002')).toMatchObject({ hasPlatform: true, panels: [{ noticeLine: '30002' }] })
  expect(await readWhole(database)).not.toContain(credentials.apiKey)

  const usual = completeSettings({})
  const assignments = { inApp: false, email: false, sms: true, push: false }
  const notification_delivery = {
    ...usual,
    channels: { ...usual.channels, sms: true },
    events: { ...usual.events, assignments },
  }
  await updateAccount(database, 'bea', { verified_phone: '+905320001122', notification_delivery })
  const tell = (title: string, workspace?: string) =>
    door.change({ account: 'ada', email: 'ada@example.com' }, c =>
      c.start(notify, { to: ['bea'], event: 'assignments', type: 'TEST', title, message: '', url: '/', workspace }),
    )
  await tell('همه چیز برای فردا آماده است، لطفاً فهرست را تا پیش از ساعت هشت صبح یک بار دیگر ببینید.', 'workspace')
  const phone = { service: 'FARAPAYAMAK', to: '+905320001122', from: '30002' }
  await expect.poll(() => host.heard).toMatchObject([phone])
  const used = async (): Promise<SmsUsage> => ask('ada', 'getSmsUsage')
  await expect.poll(used).toMatchObject({ used: 2, limit: 5, remaining: 3, acceptedSegments: 2, acceptedMessages: 1 })

  // An account that lets nobody in any more is asked once. The owner of the workspace hears of that, whoever writes to customers from it.
  await door.change({ account: 'ada', email: 'ada@example.com' }, c =>
    c.systemIn('workspace').update('SmsPanel', panel.id, { owner_email: 'bea@example.com' }),
  )
  let tries = 0
  host.hooks.answer = (_, response) => {
    tries++
    response.writeHead(401).end()
    return true
  }
  for (const title of ['Tea', 'Cake']) {
    await tell(title, 'workspace')
    expect((await readMail(folder, '905320001122', 'sms')).text).toContain(title)
  }
  host.hooks.answer = undefined
  expect(tries).toBe(1)
  const hear = () => call('ada', 'POST /entities/InboxItem/filter', { query: { type: 'NOTICES_REFUSED' } })
  await expect.poll(hear).toHaveLength(1)
  expect((await call('ada', `GET ${path}`)).panels).toMatchObject([{ last_error: 'REFUSED' }])
  expect((await connect({})).panels).toMatchObject([{ last_error: null, noticeLine: '30002' }])
  await expect.poll(hear).toMatchObject([{ status: 'READ' }])

  // Whether this has arrived nobody says, and so it is not sent again.
  host.hooks.losesNext = true
  await tell('Lunch', 'workspace')
  await expect.poll(used).toMatchObject({ used: 5, remaining: 0, reservedSegments: 0 })

  await tell('Too much', 'workspace')
  await tell('Of the service itself')
  expect((await readMail(folder, '905320001122', 'sms')).text).toBe('To: +905320001122\n\nOf the service itself\n\n')
  expect(await used()).toMatchObject({ used: 5, acceptedMessages: 4 })
  expect(host.heard).toHaveLength(2)
})

test('the owner chooses verified members who hear of the service', async () => {
  for (const person of ['ada', 'bea']) await updateAccount(database, person, { email_verified: true })
  const { members, revision } = await ask('ada', 'getServiceContacts')
  expect(members).toEqual(['bea@example.com'])
  const choose = (emails: string[], base = revision) =>
    ask('ada', 'saveServiceContacts', { selected: { incident: emails }, revision: base })
  expect(await choose(['gil@example.com'])).toBe('400 WRONG_INPUT')
  const saved = await choose(['bea@example.com'])
  expect(saved.selected.incident).toEqual(['bea@example.com'])
  expect(await choose([])).toBe('409 STALE')

  await updateAccount(database, 'bea', { email_verified: false })
  expect((await ask('ada', 'getServiceContacts')).selected.incident).toEqual([])
})

test.for(['bea', 'gil', 'una'])('%s hears nothing of all this', async person => {
  const refused = [
    await ask(person, 'getSmsUsage'),
    await ask(person, 'getWorkspaceCounts'),
    await call(person, `GET ${path}`),
  ]
  for (const answer of refused) expect(answer).toMatch(/^40[34]/)
})
