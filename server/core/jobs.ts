import { setTimeout } from 'node:timers/promises'
import type { Database, Queries } from '#server/core/database.ts'
import type { Changing } from '#server/core/feature.ts'
import type { ForEachRecord } from '#server/core/forEachRecord.ts'
import { inTurn } from '#server/core/inTurn.ts'

declare const taken: unique symbol

/**
 * Work that a change asks for and that is done once the change is stored, by whichever server process is free: what
 * waits for others, such as mail, or takes long. It is tried again until it succeeds, so it must bear being done twice.
 */
export interface Job<Input extends object = never> {
  name: string
  /** Starts by itself whenever so many minutes have passed, also late when no server ran then. */
  everyMinutes?: number
  readonly [taken]?: (input: Input) => void
}

/** `export const sendMail = job<{ to: string; subject: string }>('sendMail')` */
export const job = <Input extends object = object>(name: string, everyMinutes?: number): Job<Input> => ({
  name,
  everyMinutes,
})

export interface JobStart {
  /** Not before this instant. */
  after?: Date
}

/** What a job works with. It belongs to nobody, and reads and writes as the system. */
export interface Working extends Doing {
  forEachRecord: ForEachRecord
}

interface Doing {
  /** The same at each attempt, so that others can tell a repetition. */
  id: string
  /** Does all of `work` in one transaction, or nothing. Records lie in `c.systemIn(workspace)`. */
  change: <Result>(work: (c: Changing) => Result | Promise<Result>) => Promise<Result>
}

interface Row {
  id: string
  name: string
  input: object
  attempt: number
}
type Change<Context> = <Result>(work: (c: Context) => Result | Promise<Result>) => Promise<Result>
type Handler<Context> = (input: object, c: { id: string; change: Change<Context> }) => unknown

const mostAtOnce = 10
const mostAttempts = 100 // over four days

export function createJobs<Context>({ query }: Database, change: Change<Context>) {
  const handlers = new Map<string, { job: Job; handler: Handler<Context> }>()
  const running = new Map<string, Promise<void>>()
  const started = new WeakSet<Queries>() // transactions
  const timers: NodeJS.Timeout[] = []
  let isOpen = false

  /** Looks for what is due. Whoever takes a job has it for a minute, and then for as long as it renews that. */
  const wake = inTurn(async () => {
    if (!isOpen || running.size === mostAtOnce) return
    const rows = await query<Row>(
      `update job set due = now() + interval '1 minute', attempt = attempt + 1 where id in (
        select id from job where due <= now() and name = any($1) order by due limit $2 for update skip locked
      ) returning id, name, input, attempt`,
      [[...handlers.keys()], mostAtOnce - running.size],
    ).catch(reportFailure('Could not look for jobs'))
    for (const row of rows ?? []) running.set(row.id, run(row))
  })

  async function run(row: Row) {
    const { id, name, input } = row
    const { job, handler } = handlers.get(name)!
    try {
      await handler(input, { id, change })
      if (job.everyMinutes)
        await query(`update job set due = date_bin($2, now(), 'epoch') + $2, attempt = 0 where id = $1`, [
          id,
          `${job.everyMinutes} minutes`,
        ])
      else await query('delete from job where id = $1', [id])
    } catch (error) {
      console.error(`The job ${name} failed:`, error)
      await postpone(row).catch(reportFailure(`Could not postpone the job ${name}`))
    }
    running.delete(id)
    void wake()
  }

  async function postpone({ id, name, attempt }: Row) {
    if (attempt < mostAttempts || handlers.get(name)!.job.everyMinutes) {
      const pause = `${Math.min(5 * 2 ** (attempt - 1), 3600)} seconds`
      return query('update job set due = now() + $2::interval where id = $1', [id, pause])
    }
    console.error(`The job ${name} (${id}) is given up.`)
    return query('delete from job where id = $1', [id])
  }

  return {
    register: <Input extends object>(job: Job<Input>, handler: (input: Input, c: Doing) => unknown) => {
      if (handlers.has(job.name)) throw new Error(`Two features register the job ${job.name}`)
      handlers.set(job.name, { job: job as Job, handler: handler as unknown as Handler<Context> })
    },

    /** Stores a job within a transaction. */
    startIn:
      (queries: Queries) =>
      async <Input extends object>({ name }: Job<Input>, input: Input, { after = new Date(0) }: JobStart = {}) => {
        started.add(queries)
        const values = [name, JSON.stringify(input), after]
        await queries.query('insert into job (name, input, due) values ($1, $2, greatest(now(), $3))', values)
      },

    wake,

    /** Begins at once with the jobs that were stored in a transaction which is over now. */
    async wakeAfter(queries: Queries) {
      if (started.has(queries)) await wake()
    },

    async open() {
      isOpen = true
      const renew = () =>
        query(`update job set due = now() + interval '1 minute' where id = any($1)`, [[...running.keys()]])
      timers.push(
        setInterval(() => void wake(), 5_000),
        setInterval(() => void renew().catch(() => {}), 20_000),
      )
      const regular = [...handlers.values()].filter(({ job }) => job.everyMinutes).map(({ job }) => job.name)
      await query('insert into job (id, name) select name, name from unnest($1::text[]) name on conflict do nothing', [
        regular,
      ]).catch(reportFailure('Could not plan the regular jobs'))
      await wake()
    },

    /** Lets what runs come to its end, for a few seconds: another process would only begin it anew. */
    close: async () => {
      isOpen = false
      timers.forEach(clearInterval)
      await wake() // which lets the last look end
      await Promise.race([Promise.all(running.values()), setTimeout(3_000, undefined, { ref: false })])
    },
  }
}

const reportFailure = (what: string) => (error: unknown) => console.error(`${what}:`, error)
