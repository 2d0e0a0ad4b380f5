import { afterAll, expect, test } from 'vitest'
import email from '#server/email/feature.ts'
import receiving from '#server/email/receiving/feature.ts'
import workspaces from '#server/workspaces/feature.ts'
import { connectMailbox } from '#tests/connectMailbox.ts'
import { openTestDoor } from '#tests/door.ts'
import { startMailHost } from '#tests/mailHost.ts'

const host = await startMailHost()
afterAll(() => host.stop())
const opened = await openTestDoor([email, receiving, workspaces], { ...host.settings, MAX_RECORDING_MB: '1' })
await opened.call('ada', 'GET /entities/MailFolder') // jobs begin with the first call

test('a mailbox that would fill the disk waits until tomorrow, and no other does', async () => {
  const deliver = (address: string, text: string) => host.deliver(address, { from: 'ben@mail.test', text })
  for (let mail = 0; mail < 2; mail++) await deliver('greedy@mail.test', 'x'.repeat(6 * 2 ** 20))
  await deliver('modest@mail.test', 'x')
  const greedy = await connectMailbox({ ...opened, host }, 'greedy@mail.test')
  const modest = await connectMailbox({ ...opened, host }, 'modest@mail.test')
  const status = async () => (await opened.call('ada', `GET /entities/MailboxReceiving/${greedy.id}~receiving`)).code
  const mails = () => opened.call('ada', `GET /entities/RetrievedMessage?connectionId=${modest.id}`)
  await expect.poll(status, { timeout: 30_000 }).toBe('EMAIL_PAUSED')
  await expect.poll(mails, { timeout: 30_000 }).toHaveLength(1)
})
