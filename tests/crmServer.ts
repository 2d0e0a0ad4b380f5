import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { updateAccount } from '#server/core/accounts/accounts.ts'
import { type Database, openDatabase } from '#server/core/database/database.ts'
import { openServer } from '#tests/app.ts'
import { copyDatabase } from '#tests/copyDatabase.ts'

/**
 * The built server, where members use the CRM and the company Linden is a customer. `prepare`: what else the database holds that nobody
 * could make from outside.
 */
export async function openCrmServer(
  settings: Record<string, string> = {},
  prepare?: (database: Database) => Promise<unknown>,
) {
  const folder = mkdtempSync(join(tmpdir(), 'ririda-'))
  await copyDatabase(join(folder, 'database'))
  const database = await openDatabase(join(folder, 'database'))
  const linden = {
    kind: 'COMPANY',
    name: 'Linden',
    contact_points: [],
    contact_keys: [],
    owner_email: 'ada@example.com',
  }
  await database.query(
    `insert into record (kind, id, home, parent, place, author, doc)
    values ('CrmCustomer', 'linden', 'workspace', 'workspace', 'workspace', 'ada@example.com', $1)`,
    [linden],
  )
  await database.query(
    `update record set doc = jsonb_set(doc, '{permissions}', doc->'permissions' || '["crm.access"]')
    where kind = 'Role' and id = 'workspace-user'`,
  )
  await updateAccount(database, 'una', { email_verified: true }) // customers show that their address is theirs
  await prepare?.(database)
  await database.close()
  const open = () => openServer({ DATA_DIR: folder, PREVIEW_ACCOUNTS: '*', ...settings })
  let server = await open()
  return {
    DATA_DIR: folder,
    get address() {
      return server.address
    },
    /** What a function answers to somebody. */
    async call(name: string, input: object, person = 'ada') {
      const answer = await fetch(`${server.address}/api/functions/${name}`, {
        method: 'POST',
        headers: {
          authorization: `Bearer ${person}`,
          'x-workspace-id': 'workspace',
          'content-type': 'application/json',
          'idempotency-key': `journey-${crypto.randomUUID()}`,
        },
        body: JSON.stringify(input),
      })
      const { data, ...refused } = await answer.json()
      if (!answer.ok) throw new Error(`${name}: ${JSON.stringify(refused)}`)
      return data
    },
    /** Ends it, and starts it again with what somebody has left in its folder meanwhile, such as a backup. */
    async restart(work: (folder: string) => unknown) {
      await server.stop()
      await work(folder)
      server = await open()
    },
    async stop() {
      await server.stop()
      rmSync(folder, { recursive: true, force: true, maxRetries: 20 })
    },
  }
}
