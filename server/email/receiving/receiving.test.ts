import { afterAll, expect, test } from 'vitest'
import type { RecordOf } from '#common/core/records.ts'
import email from '#server/email/feature.ts'
import receiving from '#server/email/receiving/feature.ts'
import { connectMailbox } from '#tests/connectMailbox.ts'
import { openTestDoor } from '#tests/door.ts'
import { startMailHost } from '#tests/mailHost.ts'

const host = await startMailHost()
afterAll(host.stop)
const opened = await openTestDoor([email, receiving], host.settings)
const { call } = opened
await call('ada', 'GET /entities/MailFolder') // with the first call, jobs begin

type Mail = RecordOf<'RetrievedMessage'>
const list = (connection: { id: string }, person = 'ada') =>
  call(person, `GET /entities/RetrievedMessage?limit=500&connectionId=${connection.id}`) as Promise<Mail[]>
const subjects = async (connection: { id: string }) => (await list(connection)).map(({ parsed }) => parsed.subject)

test('old mail of all sorts arrives', async () => {
  await host.fill('ana@mail.test')
  const ana = await connectMailbox({ ...opened, host }, 'ana@mail.test')
  await expect.poll(async () => (await list(ana)).length, { timeout: 20_000 }).toBe(54)
  console.log((await list(ana)).slice(0, 3).map(m => JSON.stringify(m).slice(0, 1500)))
  console.log(await call('ada', 'GET /entities/MailboxReceiving'), await call('ada', 'GET /entities/MailFolder'))
}, 30_000)
