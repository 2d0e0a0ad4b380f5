import { join } from 'node:path'
import { onTestFinished } from 'vitest'
import { updateAccount } from '#server/core/accounts/accounts.ts'
import { openDatabase } from '#server/core/database/database.ts'
import { openServer } from '#tests/app.ts'
import { copyDatabase } from '#tests/copyDatabase.ts'
import { makeFolder } from '#tests/journey.ts'
import { renewSessions } from '#tests/people.ts'

/** A server of which Una runs the platform, and Gil is an operator, until the test ends. `settings`: more of those. */
export async function startPlatform(settings: Record<string, string> = {}) {
  const DATA_DIR = makeFolder()
  const folder = join(DATA_DIR, 'database')
  await copyDatabase(folder)
  const database = await openDatabase(folder)
  await renewSessions(database)
  await updateAccount(database, 'una', { email_verified: true })
  await updateAccount(database, 'gil', { role: 'STAFF', operator_role: 'operator' })
  await database.close()
  const server = await openServer({ DATA_DIR, PLATFORM_ADMINS: 'una@example.com', ...settings })
  onTestFinished(() => server.stop())
  return server
}
