import { afterAll, afterEach, expect, test, vi } from 'vitest'
import type { Call } from '#server/core/feature.ts'
import { readSettings } from '#server/core/settings.ts'
import email from '#server/email/feature.ts'
import { seeMailbox, sendCampaignMail } from '#server/email/shared/sendCampaignMail.ts'
import { connectMailbox } from '#tests/connectMailbox.ts'
import { openTestDoor } from '#tests/door.ts'
import { startMailHost } from '#tests/mailHost.ts'

const host = await startMailHost()
afterAll(() => host.stop())
const { call, door, folder } = await openTestDoor([email], host.settings)
await call('ada', 'GET /entities/MailboxConnection') // from then on it keeps passwords
afterEach(() => void vi.useRealTimers())

test('a batch of mails reads its mailbox once, and none leaves long after somebody has closed that', async () => {
  const senderVerifiedUntil = '2100-01-01T00:00:00.000Z'
  const fields = { senderVerifiedUntil, allowedPurposes: ['MARKETING' as const] }
  const mailbox = await connectMailbox({ door, folder, host }, 'sales@mail.test', ['ada'], fields)
  const ada = { account: 'ada', email: 'ada@example.com' }
  let reads = 0
  const work: Pick<Call, 'change'> = {
    change(read) {
      reads++
      return door.change(ada, async c => read(c))
    },
  }
  const settings = readSettings({ DATA_DIR: folder, ...host.settings })
  const seen = seeMailbox('workspace', mailbox, 'MARKETING')
  const sendTo = (name: string, from = seen) =>
    sendCampaignMail(work, settings, from, {
      messageId: `<${name}@mail.test>`,
      from: { name: 'Linden', address: 'sales@mail.test' },
      to: { name, address: `${name}@post.test` },
      text: 'Warm light',
    })
  const outcomes = await Promise.all(Array.from({ length: 20 }, (_, at) => sendTo(`reader${at}`)))
  expect(outcomes.every(({ state }) => state === 'ACCEPTED')).toBe(true)
  expect(reads).toBe(2) // where its server is, and the password

  await door.change(ada, c => c.systemIn('workspace').update('MailboxConnection', mailbox.id, { allowedPurposes: [] }))
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 10_000 })
  expect(await Promise.all([sendTo('late'), sendTo('later')])).toMatchObject([
    { state: 'QUEUED', code: 'EMAIL_NO_CAMPAIGNS' },
    { state: 'QUEUED', code: 'EMAIL_NO_CAMPAIGNS' },
  ])
  expect(reads).toBe(3)

  // What could not even be prepared has surely not left.
  const lost = seeMailbox('workspace', { ...mailbox, id: 'lost' }, 'MARKETING')
  expect(await sendTo('last', lost)).toMatchObject({ state: 'QUEUED', code: 'EMAIL_SENDING_UNAVAILABLE' })
  expect(host.sent).toHaveLength(20)
})
