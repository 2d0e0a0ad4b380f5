import { expect, test } from 'vitest'
import admin from '#server/admin/feature.ts'
import { updateAccount } from '#server/core/accounts/accounts.ts'
import notifications from '#server/notifications/feature.ts'
import { openTestDoor } from '#tests/door.ts'
import { startMailServer } from '#tests/mailServer.ts'

test.each([
  ['says that it has none', false, '409 NOT_CONFIGURED'],
  ['sends a test by it', true, { ok: true }],
])('a server asked about its mail server %s', async (_, configured, outcome) => {
  const { lines, SMTP_URL } = await startMailServer()
  const { call, database } = await openTestDoor([admin, notifications], configured ? { SMTP_URL } : {})
  await database.transaction(queries => updateAccount(queries, 'bea', { email_verified: true }))
  expect((await call('bea', 'GET /notifications/settings')).providers.email).toEqual({ configured })
  expect(await call('bea', 'POST /notifications/test', { channel: 'email' })).toEqual(outcome)
  expect(lines.some(line => line.includes('bea@example.com'))).toBe(configured)
})
