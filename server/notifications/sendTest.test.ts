import { expect, test } from 'vitest'
import { updateAccount } from '#server/core/accounts/accounts.ts'
import type { Feature } from '#server/core/feature.ts'
import { openTestDoor } from '#tests/door.ts'
import { startMailServer } from '#tests/mailServer.ts'

const features = import.meta.glob<Feature>('../{admin,notifications}/feature.ts', { import: 'default', eager: true })

test.each([
  ['says that it has none', false, '409 NOT_CONFIGURED'],
  ['sends a test by it', true, { ok: true }],
])('a server asked about its mail server %s', async (_, configured, outcome) => {
  const { lines, SMTP_URL } = await startMailServer()
  const { call, database } = await openTestDoor(Object.values(features), configured ? { SMTP_URL } : {})
  await database.transaction(queries => updateAccount(queries, 'bea', { email_verified: true }))
  expect((await call('bea', 'GET /notifications/settings')).providers.email).toEqual({ configured })
  expect(await call('bea', 'POST /notifications/test', { channel: 'email' })).toEqual(outcome)
  expect(lines.some(line => line.includes('bea@example.com'))).toBe(configured)
})
