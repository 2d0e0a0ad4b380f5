import { execFileSync, spawn } from 'node:child_process'
import { once } from 'node:events'
import { chmodSync, cpSync, mkdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { createInterface } from 'node:readline'
import pg from 'pg'
import { expect, onTestFinished, test, vi } from 'vitest'
import {
  type Database,
  isInterrupted,
  openDatabase,
  type Queries,
  type Transaction,
} from '#server/core/database/database.ts'
import { exchange, outdated, planOnce } from '#server/core/database/exchange.ts'
import { startPostgres } from '#server/core/database/postgres.ts'
import { copyDatabase } from '#tests/copyDatabase.ts'
import { hasPgbouncer, startPgbouncer } from '#tests/pgbouncer.ts'

const writer = `
  import { runnerImport } from 'vite'
  const { module } = await runnerImport('./server/core/database/database.ts')
  const database = await module.openDatabase(process.argv[1])
  await database.query('create table line (number int)')
  for (let number = 1; ; number++) {
    await database.query('insert into line values ($1)', [number])
    console.log(number)
  }`

/** Kills a server while it writes. Answers what it had confirmed, and the number of its PostgreSQL, which may be deaf. */
async function killServer(folder: string, isDeaf = false) {
  onTestFinished(() => rmSync(join(folder, '..'), { recursive: true }))
  const server = spawn(process.execPath, ['--input-type=module', '-e', writer, folder], {
    stdio: ['ignore', 'pipe', 'inherit'],
  })
  let confirmed = 0
  for await (const line of createInterface(server.stdout)) {
    confirmed = Number(line)
    if (confirmed === 500) break
  }
  const postgres = Number(readFileSync(join(folder, 'postmaster.pid'), 'utf8').split('\n')[0])
  if (isDeaf) process.kill(postgres, 'SIGSTOP')
  server.kill('SIGKILL')
  await once(server, 'exit')
  return { confirmed, postgres }
}

async function countLines(folder: string) {
  const database = await openDatabase(folder)
  onTestFinished(database.close)
  const [lines] = await database.query<{ count: number }>('select count(*) from line')
  return lines!.count
}
const newFolder = () => join(tmpdir(), `ririda-${crypto.randomUUID()}`, 'database')

test('a killed server leaves no PostgreSQL behind and loses nothing that it had confirmed', async () => {
  const folder = newFolder()
  const { confirmed, postgres } = await killServer(folder)
  await expect.poll(() => isRunning(postgres)).toBe(false)
  expect(await countLines(folder)).toBeGreaterThanOrEqual(confirmed)
})

test('a server starts even if the PostgreSQL of its dead predecessor hears no signal', async () => {
  const folder = newFolder()
  const { confirmed } = await killServer(folder, true)
  expect(await countLines(folder)).toBeGreaterThanOrEqual(confirmed)
})

test('a backup that was copied by somebody else starts, and a database that is ahead of the program does not', async () => {
  const folder = newFolder()
  await copyDatabase(folder)
  onTestFinished(() => rmSync(join(folder, '..'), { recursive: true }))
  const database = await openDatabase(folder)
  await database.query('create table line (number int)')
  await database.close()
  const owner = process.getuid!()
  execFileSync('chown', ['-R', String(owner), folder])
  chmodSync(folder, 0o755)
  const again = await openDatabase(folder)
  expect(await again.query('select from line')).toEqual([])
  await again.query(`insert into migration (name) values ('3000-01-01-0000-later.sql')`)
  await again.close()
  await expect(openDatabase(folder)).rejects.toThrow('A newer version')
})

test.each([
  ['while its server ran is noticed', 3600, 'ready', 1],
  ['of a server that was killed soon is as good as that', 10, 'ready', 0],
  ['of a server that was killed while it stopped is, too', 3600, 'stopping', 0],
])('a copy %s', async (_, seconds, state, warnings) => {
  const [folder, copy] = [newFolder(), newFolder()]
  onTestFinished(() => [folder, copy].forEach(each => rmSync(join(each, '..'), { recursive: true })))
  await copyDatabase(folder)
  const { stop } = await startPostgres(folder)
  cpSync(folder, copy, { recursive: true })
  await stop()
  const lock = join(copy, 'postmaster.pid')
  const lines = readFileSync(lock, 'utf8').split('\n')
  const started = String(Math.floor(Date.now() / 1000) - seconds)
  writeFileSync(
    lock,
    lines
      .with(2, started)
      .join('\n')
      .replace(/ready|starting/, state),
  )
  const said = vi.spyOn(console, 'error').mockImplementation(() => {})
  await (await startPostgres(copy)).stop()
  expect(said).toHaveBeenCalledTimes(warnings)
  said.mockRestore()
})

test('a database that can not start says why, and blames no other server', async () => {
  const folder = newFolder()
  onTestFinished(() => rmSync(join(folder, '..'), { recursive: true }))
  await copyDatabase(folder)
  mkdirSync(join(folder, 'postmaster.pid')) // nobody can write there, as on a full disk
  await expect(openDatabase(folder)).rejects.toThrow('could not read lock file "postmaster.pid": Is a directory')
})

test('a lost connection costs the change that was under way, and nothing else', async () => {
  const folder = newFolder()
  await copyDatabase(folder)
  const database = await openDatabase(folder)
  onTestFinished(async () => {
    await database.close()
    rmSync(join(folder, '..'), { recursive: true })
  })
  const change = database.transaction(async ({ query }) => {
    const [own] = await query<{ pid: number }>('select pg_backend_pid() pid')
    await database.query('select pg_terminate_backend($1, 5000)', [own!.pid])
    await new Promise(resolve => setTimeout(resolve, 100)) // nothing is being asked when the news arrive
  })
  await expect(change).rejects.toThrow(/connection/i)
  expect(await database.transaction(({ query }) => query('select 1 one'))).toEqual([{ one: 1 }])
})

test('a connection that the network has cut is known for what it is', async () => {
  const cut = Object.assign(new Error('read ECONNRESET'), { code: 'ECONNRESET' })
  const query = (asked: { handleError: (error: Error) => void }) => asked.handleError(cut)
  const answer = exchange({ query } as never, [{ text: 'select 1' }])
  expect(await answer.catch(isInterrupted)).toBe(true)
})

test('where several servers have taken all connections, nothing is stored for now, and people can try again', async () => {
  const folder = newFolder()
  await copyDatabase(folder)
  const { url, stop } = await startPostgres(folder)
  const database = await openDatabase(folder, url)
  const others = new pg.Pool({ connectionString: url, max: 200 }).on('error', () => {})
  onTestFinished(async () => {
    await others.end()
    await database.close()
    await stop()
    rmSync(join(folder, '..'), { recursive: true })
  })
  const taken = await Promise.allSettled(Array.from({ length: 110 }, () => others.connect()))
  onTestFinished(() => taken.forEach(each => each.status === 'fulfilled' && each.value.release()))
  const asked = Array.from({ length: 4 }, () => database.transaction(({ query }) => query('select pg_sleep(0.1)')))
  const failures = (await Promise.allSettled(asked)).filter(({ status }) => status === 'rejected')
  expect(failures.length).toBeGreaterThan(0)
  expect(failures.every(failure => 'reason' in failure && isInterrupted(failure.reason))).toBe(true)
})

test('any number of changes at once can look at something outside of them', async () => {
  const folder = newFolder()
  await copyDatabase(folder)
  const database = await openDatabase(folder)
  onTestFinished(async () => {
    await database.close()
    rmSync(join(folder, '..'), { recursive: true })
  })
  const change = () =>
    database.transaction(async ({ query }) => [await query('select 1 here'), await database.query('select 2 there')])
  const changes = await Promise.all(Array.from({ length: 50 }, change))
  expect(new Set(changes.map(change => JSON.stringify(change)))).toEqual(new Set(['[[{"here":1}],[{"there":2}]]']))
})

test('what one person asks takes a few connections, ends after some seconds, and does not begin once they have gone', async () => {
  const folder = newFolder()
  await copyDatabase(folder)
  const database = await openDatabase(folder)
  onTestFinished(async () => {
    await database.close()
    rmSync(join(folder, '..'), { recursive: true })
  })
  const ada = database.for('ada')
  const slow = Array.from({ length: 20 }, () => ada.query('select pg_sleep(0.2)'))
  const besides = await database
    .for('bea')
    .query<{ busy: number }>(
      `select count(*) busy from pg_stat_activity where query = 'select pg_sleep(0.2)' and state = 'active'`,
    )
  expect(besides[0]!.busy).toBeLessThanOrEqual(4)
  await Promise.all(slow)
  const limit = 'show statement_timeout'
  expect(
    await Promise.all([ada.query(limit), ada.transaction(({ query }) => query(limit)), database.query(limit)]),
  ).toEqual(['10s', '30s', '0'].map(statement_timeout => [{ statement_timeout }]))
  // However many accounts somebody has made, others are answered besides.
  let answered = 0
  const sleep = ({ query }: Queries) => query('select pg_sleep(0.2)').then(() => answered++)
  for (const ask of [
    (person: string, network: string, work: typeof sleep) => work(database.for(person, undefined, network)),
    (person: string, network: string, work: typeof sleep) => database.for(person, undefined, network).transaction(work),
  ]) {
    answered = 0
    const all = Promise.all(Array.from({ length: 80 }, (_, n) => ask(`${n % 20}`, 'one', sleep)))
    await ask('bea', 'other', sleep)
    expect(answered).toBeLessThan(30)
    await all

    // Nor do a few accounts from everywhere keep others waiting, each with several things that take long.
    answered = 0
    const endless = ({ query }: Queries) => query('select pg_sleep(0.5)').then(() => answered++)
    const long = Promise.all(Array.from({ length: 30 }, (_, n) => ask(`eve ${n % 10}`, `${n % 10}`, endless)))
    await ask('gil', 'home', async ({ query }) => query('select 1').then(() => answered++))
    expect(answered).toBe(1)
    await long
  }
  await expect(database.for('ada', () => true).query('select 1')).rejects.toMatchObject({ code: 'TOO_MUCH_WORK' })

  // A change waits for its turn only when it begins to store something.
  let prepared = 0
  const countOpen = async ({ query }: Queries) => {
    prepared++
    await expect.poll(() => prepared).toBe(20)
    const sql = `select count(*) from pg_stat_activity where xact_start is not null and backend_type = 'client backend'`
    return (await query<{ count: number }>(sql))[0]!.count
  }
  const open = await Promise.all(Array.from({ length: 20 }, () => ada.transaction(countOpen)))
  expect(Math.max(...open)).toBeLessThanOrEqual(4)
})

test('whoever reads very much gets the rest of it later, however many do so, and others wait for none of it', async () => {
  const folder = newFolder()
  await copyDatabase(folder)
  const database = await openDatabase(folder)
  onTestFinished(async () => {
    await database.close()
    rmSync(join(folder, '..'), { recursive: true })
  })
  const begun = performance.now()
  const read = async (person: string, letters: number) => {
    await database.for(person).query(`select to_jsonb(repeat('x', $1)) text`, [letters])
    return performance.now() - begun
  }
  const long = Promise.all(Array.from({ length: 12 }, (_, n) => read(`eve ${n % 3}`, 5_000_000)))
  const others = await Promise.all([read('ada', 5), read('bea', 5_000_000)])
  const last = Math.max(...(await long))
  expect(last).toBeGreaterThan(2000)
  expect(Math.max(...others)).toBeLessThan(last - 700)
})

const countPlans = `select count(*) from pg_prepared_statements where name like 'planned %'`

test('what is planned once is there after a failure, after a lost connection and after the table has changed', async () => {
  const folder = newFolder()
  await copyDatabase(folder)
  const database = await openDatabase(folder)
  onTestFinished(async () => {
    await database.close()
    rmSync(join(folder, '..'), { recursive: true })
  })
  await database.query('create table line (number int)')
  const add = planOnce('insert into line (number) values ($1)')
  const [divide, find] = [planOnce('select 1 / $1::int one'), planOnce('select number from line where number = $1')]
  const { transaction } = database.for('ada') // one after the other, on one connection

  const tryAll = (first: number) =>
    transaction(async ({ query, send }) => {
      send(add, [first])
      await Promise.all([query(divide, [1]), query(divide, [1]), query(find, [first])])
      send(add, [first + 1])
      const [plans] = await query<{ count: number }>(countPlans)
      return { plans: plans!.count, found: await query(find, [first + 1]) }
    })
  const fail = (work: (queries: Queries) => Promise<unknown>, message: RegExp) =>
    expect(transaction(work)).rejects.toThrow(message)

  // What comes after the failure is never planned, and what comes before it is.
  await fail(({ query }) => Promise.all([query(divide, [0]), query(find, [1])]), /zero/)
  expect(await tryAll(1)).toEqual({ plans: 3, found: [{ number: 2 }] })
  await fail(({ query }) => Promise.all([query(find, [1]), query(divide, [0]), query(add, [9])]), /zero/)
  expect(await tryAll(3)).toEqual({ plans: 3, found: [{ number: 4 }] })
  await database.query('alter table line add column note text, alter column number set default 5')
  expect(await tryAll(5)).toEqual({ plans: 3, found: [{ number: 6 }] })
  // What they find has another type now: whoever asks hears nothing of it, and whoever changes something does that again.
  const ask = () => database.for('ada').query(find, [6])
  const change = (): Promise<unknown> =>
    transaction(({ query }) => query(find, [6])).catch(error => {
      if (error.code !== outdated) throw error
      return change()
    })
  await Promise.all([ask(), change()])
  await database.query('alter table line alter column number type bigint')
  expect(await Promise.all([ask(), change()])).toEqual([[{ number: 6 }], [{ number: 6 }]])
  await fail(({ query }) => query('select pg_terminate_backend(pg_backend_pid())'), /terminat/)
  expect(await tryAll(7)).toEqual({ plans: 3, found: [{ number: 8 }] })
  expect(await database.query('select number from line order by number')).toEqual(
    [1, 2, 3, 4, 5, 6, 7, 8].map(number => ({ number })),
  )
})

test.runIf(hasPgbouncer())(
  'behind a pooler that gives everybody a connection of their own, servers hear each other',
  async () => {
    const folder = newFolder()
    await copyDatabase(folder)
    const { url, stop } = await startPostgres(folder)
    const pooler = await startPgbouncer(url, { isShared: false })
    const databases = await Promise.all([1, 2].map(() => openDatabase('', pooler.url)))
    onTestFinished(async () => {
      await Promise.all(databases.map(({ close }) => close()))
      await pooler.stop()
      await stop()
      rmSync(join(folder, '..'), { recursive: true })
    })
    const heard: unknown[][] = [[], []]
    const [one, other] = databases.map(({ listen }, at) => listen('news', said => heard[at]!.push(said)))
    await expect.poll(() => heard.every(said => said.length)).toBe(true) // they listen
    one!.notify('from one')
    await expect.poll(() => heard[1]).toContain('from one')
    other!.notify('from the other')
    await expect.poll(() => heard[0]).toContain('from the other')
    expect(heard.map(said => said.filter(Boolean))).toEqual([['from the other'], ['from one']])
  },
)

test.runIf(hasPgbouncer())('behind a pooler all is stored once, and nobody gets the limits of others', async () => {
  const folder = newFolder()
  await copyDatabase(folder)
  const { url, stop } = await startPostgres(folder)
  const pooler = await startPgbouncer(url)
  const databases = await Promise.all([1, 2].map(() => openDatabase('', pooler.url)))
  onTestFinished(async () => {
    await Promise.all(databases.map(({ close }) => close()))
    await pooler.stop()
    await stop()
    rmSync(join(folder, '..'), { recursive: true })
  })
  const [one, other] = databases as [Database, Database]
  await one.query('create table line (number int)')
  const add = planOnce('insert into line (number) values ($1)')
  const heard: unknown[] = []
  const { notify } = one.listen('news', said => heard.push(said))
  await expect.poll(() => heard).toEqual([undefined]) // it listens

  const limit = (queries: Queries) => queries.query('show statement_timeout')
  // So long that few messages fit into what the pooler reads at once.
  const words = 'from here'.padEnd(3000, '.')
  const work = Array.from({ length: 1000 }, async (_, number) => {
    const database = number % 2 ? one : other
    const person = database.for(`person ${number % 7}`)
    const change = ({ query, send }: Transaction) => {
      send(add, [number])
      notify(words)
      return limit({ query })
    }
    return Promise.all([(number % 3 ? person : database).transaction(change), limit(person), limit(database)])
  })
  for (const [number, limits] of (await Promise.all(work)).entries())
    expect(limits).toEqual([number % 3 ? '30s' : '0', '10s', '0'].map(statement_timeout => [{ statement_timeout }]))
  expect(await one.query('select count(*), count(distinct number) numbers from line')).toEqual([
    { count: 1000, numbers: 1000 },
  ])
  expect(heard).not.toContain(words)
  expect(await one.query('show synchronous_commit')).toEqual([{ synchronous_commit: 'on' }])
})

function isRunning(pid: number) {
  try {
    return process.kill(pid, 0)
  } catch {
    return false
  }
}
