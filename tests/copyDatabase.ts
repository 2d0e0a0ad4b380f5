import { execFileSync } from 'node:child_process'
import { createHash } from 'node:crypto'
import { appendFileSync, existsSync, mkdirSync, readdirSync, readFileSync, renameSync, rmSync } from 'node:fs'
import { dirname, join, resolve } from 'node:path'
import { openDatabase } from '#server/core/database/database.ts'
import { seedPeople } from '#tests/people.ts'

/** What the files of an empty database with the people of `seedPeople` follow from. */
const migrations = 'server/core/migrations'
const origins = [
  'package-lock.json',
  'tests/copyDatabase.ts',
  'tests/people.ts',
  'common/access/roleTemplates.ts',
  ...readdirSync(migrations).map(name => join(migrations, name)),
]

/**
 * Puts the files of a database there that knows the people of `seedPeople`, unless there is one. To make them takes two
 * seconds of the processor's time, so that is done once, and each test gets a copy.
 */
export async function copyDatabase(folder: string) {
  if (existsSync(folder)) return
  const original = await findOriginal()
  mkdirSync(dirname(folder), { recursive: true })
  execFileSync('cp', ['-a', original, folder]) // with its owner, who is not root
}

/** Where they are, which are made if there are none. */
export async function findOriginal() {
  const hash = createHash('sha256')
  for (const file of origins) hash.update(readFileSync(file))
  const original = resolve('.cache/databases', hash.digest('hex').slice(0, 16))
  if (!existsSync(original)) await makeOriginal(original)
  return original
}

/** Several processes may do so at once; the first one that is ready wins. */
async function makeOriginal(original: string) {
  const draft = `${original}-${process.pid}`
  const database = await openDatabase(draft)
  await seedPeople(database)
  // Two thirds of the files belong to these, and no test makes another database.
  await database.query('update pg_database set datistemplate = false')
  for (const name of ['template0', 'template1']) await database.query(`drop database ${name}`)
  await database.close()
  // What a test stores need not outlive a power cut.
  appendFileSync(join(draft, 'postgresql.conf'), '\nfsync = off\nfull_page_writes = off\n')
  try {
    renameSync(draft, original)
  } catch {
    rmSync(draft, { recursive: true })
  }
}
