import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, expect, test } from 'vitest'
import { openDatabase, type Queries } from '#server/core/database/database.ts'
import { findForgotten, forgetFiles, renewFiles, storeFile } from '#server/core/files/files.ts'

const folder = mkdtempSync(join(tmpdir(), 'ririda-'))
const database = await openDatabase(join(folder, 'database'))
afterAll(async () => {
  await database.close()
  rmSync(folder, { recursive: true })
})

const keyOf = (letter: string) => letter.repeat(64)
const store = (letter: string) => {
  const rest = { account: 'ada', name: '', type: 'text/plain', size: 1, sha256: '', isOpen: false }
  return storeFile(database, { ...rest, key: keyOf(letter) })
}
const nameInRecord = ({ query }: Queries, letter: string) =>
  query(`insert into record (id, kind, home, author, doc, keys) values ($1, 'Task', 'workspace', 'ada', '{}', $2)`, [
    letter,
    [`uploads/${keyOf(letter)}`],
  ])

test('only what nothing has named for a week is forgotten', async () => {
  for (const letter of ['a', 'b', 'c', 'd', 'e']) await store(letter)
  await nameInRecord(database, 'a')
  await nameInRecord(database, 'b')
  await database.query(`with gone as (delete from record where id = 'b' returning record.*)
    insert into trash select id, 'item', now(), to_jsonb(gone) from gone`)
  await database.query(`insert into account (id, email, password, doc) values ('ada', 'ada', '', $1)`, [
    JSON.stringify({ avatar_url: `/uploads/${keyOf('c')}` }),
  ])
  await database.query(`update file set unnamed = now() - interval '8 days' where key <> $1`, [keyOf('e')])
  // A device still has them to send: its own, and not those of others.
  await store('g')
  await database.query(`update file set unnamed = now() - interval '8 days' where key = $1`, [keyOf('g')])
  await database.transaction(async queries => renewFiles(queries, 'ada', [keyOf('g')]))
  await database.transaction(async queries => renewFiles(queries, 'bea', [keyOf('d')]))
  expect(await findForgotten(database)).toEqual([keyOf('d')])
  const all = ['a', 'b', 'c', 'd'].map(keyOf)
  expect(await forgetFiles(database, all)).toEqual([keyOf('d')])
})

test('a file that is being named at this moment stays', async () => {
  await store('f')
  let forgetting: Promise<string[]> | undefined
  await database.transaction(async queries => {
    await queries.query('update file set unnamed = null where key = $1', [keyOf('f')])
    await nameInRecord(queries, 'f')
    forgetting = forgetFiles(database, [keyOf('f')])
    await expect
      .poll(() => database.query(`select from pg_stat_activity where wait_event_type = 'Lock'`))
      .toHaveLength(1)
  })
  expect(await forgetting).toEqual([])
})
