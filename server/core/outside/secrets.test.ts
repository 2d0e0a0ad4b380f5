import { mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, expect, test } from 'vitest'
import { openDatabase } from '#server/core/database/database.ts'
import { forgetLeftSecrets, prepareKey, readSecret, saveSecret } from '#server/core/outside/secrets.ts'
import { copyDatabase } from '#tests/copyDatabase.ts'

const DATA_DIR = mkdtempSync(join(tmpdir(), 'ririda-'))
await copyDatabase(join(DATA_DIR, 'database'))
const database = await openDatabase(join(DATA_DIR, 'database'))
afterAll(async () => {
  await database.close()
  rmSync(DATA_DIR, { recursive: true })
})
const key = join(DATA_DIR, 'secret.key')
const settings = { DATA_DIR }
const read = (record: string) => readSecret(database, settings, record)

test('a secret goes with its record, and the database holds nothing that opens it', async () => {
  await prepareKey(settings, database)
  for (const id of ['kept', 'thrown away', 'gone']) await saveSecret(database, settings, id, `of ${id}`)
  await database.query(`insert into record (id, kind, home, author, doc) values ('kept', 'Task', 'w', 'ada', '{}')`)
  await database.query(`insert into trash select 'thrown away', 'item', now(), '{}'`)
  await forgetLeftSecrets(database)
  expect([await read('kept'), await read('thrown away'), await read('gone')]).toEqual([
    'of kept',
    'of thrown away',
    undefined,
  ])
  expect(JSON.stringify(await database.query('select * from secret'))).not.toContain('of kept')
})

test('a lost key is named, and never replaced unless somebody wants that', async () => {
  const right = readFileSync(key)
  rmSync(key)
  await expect(prepareKey(settings, database)).rejects.toThrow(`${key} is missing`)
  writeFileSync(key, Buffer.alloc(32))
  await expect(read('kept')).rejects.toThrow(key)
  await expect(prepareKey(settings, database)).rejects.toThrow(`${key} is not the key`)
  writeFileSync(key, right)
  await prepareKey(settings, database)
  expect(await read('kept')).toBe('of kept')

  writeFileSync(key, '')
  await prepareKey(settings, database)
  expect([await read('kept'), readFileSync(key).length]).toEqual([undefined, 32])
})

test('of two servers that each have a folder of their own, only one starts', async () => {
  await saveSecret(database, settings, 'kept', '')
  const other = { DATA_DIR: join(DATA_DIR, 'other') }
  await expect(prepareKey(other, database)).rejects.toThrow('copy it')
  await prepareKey(settings, database)
})
