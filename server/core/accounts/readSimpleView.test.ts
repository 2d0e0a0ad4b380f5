import { expect, test } from 'vitest'
import { readOwnAccount } from '#server/core/accounts/readOwnAccount.ts'
import { readSettings } from '#server/core/settings.ts'
import { openTestDoor } from '#tests/door.ts'

const { database } = await openTestDoor([])

test('all are offered the simple view but operators, and who only reads mail, in every workspace', async () => {
  await database.query(`update record set doc = doc || '{"access_mode": "EMAIL_ONLY"}' where id = 'member-gil'`)
  await database.query(`update account set doc = doc || '{"role": "SUPER_ADMIN"}' where id = 'ada'`)
  const isOffered = async (id: string) =>
    (await readOwnAccount(database, id, readSettings({}))).simple_view_available && id
  expect(await Promise.all(['ada', 'bea', 'gil', 'una'].map(isOffered))).toEqual([false, 'bea', false, 'una'])
})
