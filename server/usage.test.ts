import { writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { expect, test } from 'vitest'
import { completeSettings } from '#common/notifications/settings.ts'
import type { SmsUsage } from '#common/usage/functions.ts'
import account from '#server/account/feature.ts'
import { updateAccount } from '#server/core/accounts/accounts.ts'
import notifications from '#server/notifications/feature.ts'
import { notify } from '#server/notifications/shared/notify.ts'
import usage from '#server/usage/feature.ts'
import workspaces from '#server/workspaces/feature.ts'
import { openTestDoor } from '#tests/door.ts'
import { readMail } from '#tests/mails.ts'
import { readWhole } from '#tests/people.ts'

const features = [account, notifications, usage, workspaces]
const { call, database, door, folder } = await openTestDoor(features, { SMS: 'files', SMS_MONTHLY_PARTS: '3' })
const ask = async (person: string, name: string, input: object = {}) => {
  const answer = await call(person, `POST /functions/${name}`, input)
  return answer.data ?? answer
}
const path = '/workspaces/workspace/sms'
const save = (change: object) =>
  call('ada', `PUT ${path}`, { revision: 0, provider: 'FARAPAYAMAK', enabled: false, senderLine: '', ...change })

const credentials = { username: 'linden', apiKey: 'a-secret-of-linden' }
writeFileSync(
  join(folder, 'sms-accounts.json'),
  JSON.stringify([{ provider: 'FARAPAYAMAK', credentials, lines: ['30001', '30002'] }]),
)

test('a workspace sends text messages from a line of its own, within its allowance', async () => {
  expect(await save({ credentials: { ...credentials, apiKey: 'guessed' } })).toBe('400 WRONG_INPUT')
  const { revision } = await save({ credentials })
  expect(await save({ credentials })).toBe('409 STALE')
  expect(await save({ revision, enabled: true, senderLine: '40001' })).toBe('400 WRONG_INPUT')
  const panel = await save({ revision, enabled: true, senderLine: '30002' })
  expect(panel).toMatchObject({ enabled: true, senderLine: '30002', senderLines: ['30001', '30002'] })
  expect(await call('ada', `GET ${path}`)).toEqual(panel)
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
  expect((await readMail(folder, '905320001122', 'sms')).text).toMatch('From: 30002\nTo: +905320001122')
  const used = async (): Promise<SmsUsage> => ask('ada', 'getSmsUsage')
  await expect.poll(used).toMatchObject({ used: 2, limit: 3, remaining: 1, acceptedSegments: 2, acceptedMessages: 1 })
  await tell('Lunch', 'workspace')
  await readMail(folder, '905320001122', 'sms')
  await expect.poll(used).toMatchObject({ used: 3, remaining: 0, reservedSegments: 0 })

  await tell('Too much', 'workspace')
  await tell('Of the service itself')
  expect((await readMail(folder, '905320001122', 'sms')).text).toBe('To: +905320001122\n\nOf the service itself\n\n')
  expect(await used()).toMatchObject({ used: 3, acceptedMessages: 2 })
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
