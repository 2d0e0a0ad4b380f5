import { createHash } from 'node:crypto'
import type { RequestOutcome } from '#common/core/requests.ts'
import type { Connections, Queries, Transaction } from '#server/core/database/database.ts'
import { Refusal, requestBegun, requestCancelled, requestKeyUsed } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'
import { job } from '#server/core/jobs/jobs.ts'

/** The browser that has made a key forgets it after 90 days. */
const DAYS_KEPT = 100
/** What works in steps and has not ended by then, has gone down with its server. */
const MINUTES_IN_STEPS = 10

export interface Request {
  /** The account that asks, or what it is about where nobody has signed in. */
  owner: string
  key: string
  /** What a browser asks for has one, even if it is an empty text, and is forgotten some day. */
  family?: string
  /** Another body under the same key is refused. */
  body: unknown
  /** By what the answer is kept back from whoever may not see it any more. Without it, nobody hears it again from the door. */
  about?: (answer: unknown) => object
  /** What of the answer is kept nowhere. */
  secrets?: readonly string[]
}

interface Row {
  body: string | null
  answer: unknown
  about: object | null
  is_done: boolean
  is_lost: boolean
}

/**
 * Does something once for each key that is made of a record, and answers the same each time. It is remembered with all else
 * that this change stores, or not at all: for ever, unless it has a family. What browsers ask for says `once: 'FAMILY'` where it
 * is registered.
 */
export const once = <Answer extends object>(
  { caller, queries }: Pick<Changing, 'caller' | 'queries'>,
  key: string | undefined,
  body: unknown,
  work: () => Promise<Answer>,
  family?: Request['family'],
) => (key ? doOnce(queries, { owner: caller.account, key, body, family }, work) : work())

export async function doOnce<Answer>(queries: Transaction, request: Request, work: () => Answer | Promise<Answer>) {
  const earlier = await begin(queries, request)
  if (earlier) return earlier.answer as Answer
  const answer = await work()
  queries.send(...storing(request, answer))
  return answer
}

/**
 * The same for what reaches beyond the server. Its key is stored before that, and from then on it can not be cancelled. Only a
 * refusal says that nothing has happened.
 */
export async function doOnceInSteps<Answer>(
  { transaction }: Pick<Connections, 'transaction'>,
  request: Request,
  work: () => Answer | Promise<Answer>,
) {
  const earlier = await transaction(queries => soon(queries, () => begin(queries, request))).catch(error => {
    throw isStillHeld(error) ? requestBegun() : error
  })
  if (earlier) return earlier.answer as Answer
  const store = (...sql: [string, unknown[]]) => transaction(({ query }) => query(...sql))
  try {
    const answer = await work()
    await store(...storing(request, answer))
    return answer
  } catch (error) {
    const end = error instanceof Refusal ? 'delete from request' : 'update request set is_lost = true'
    await store(`${end} where account = $1 and key = $2`, [request.owner, request.key])
    throw error
  }
}

/** Fails after a moment where the same request is still under way: whoever waited for its end would keep a connection from others. */
function soon<Result>({ send }: Transaction, work: () => Promise<Result>) {
  send(`set local lock_timeout = '1s'`)
  return work()
}
const isStillHeld = (error: unknown) => Object(error).code === '55P03'

/** Whoever has the database could find out a weak one by its hash. */
const withoutPasswords = (field: string, value: unknown) => (/password/i.test(field) ? undefined : value)

/** Notes a request, unless it was noted before: then it answers what came of that. */
async function begin({ query }: Queries, { owner, key, family, body }: Request) {
  const hash = createHash('sha256').update(JSON.stringify(body, withoutPasswords)).digest('base64')
  // If the same is under way elsewhere, this waits until it is stored or given up.
  const [own] = await query(
    'insert into request (account, key, body, family) values ($1, $2, $3, $4) on conflict do nothing returning key',
    [owner, key, hash, family],
  )
  if (own) return
  const earlier = await find({ query }, [owner], key)
  if (!earlier?.body) throw requestCancelled()
  if (earlier.body !== hash) throw requestKeyUsed()
  if (!earlier.is_done) throw requestBegun()
  return earlier
}

function storing({ owner, key, about, secrets = [] }: Request, answer: unknown): [string, unknown[]] {
  const kept = secrets.length
    ? { ...Object(answer), ...Object.fromEntries(secrets.map(name => [name, undefined])) }
    : answer
  const values = [owner, key, JSON.stringify(kept ?? null), about && JSON.stringify(about(answer))]
  return ['update request set answer = $3, about = $4 where account = $1 and key = $2', values]
}

const find = async ({ query }: Queries, owners: string[], key: string) =>
  (
    await query<Row>(
      `select body, answer, about, answer is not null as is_done,
        is_lost or created < now() - interval '${MINUTES_IN_STEPS} minutes' as is_lost
      from request where account = any($1) and key = $2 order by body nulls last`,
      [owners, key],
    )
  )[0]

interface Settling {
  owners: string[]
  key: string
  cancel: boolean
}
type Settled = RequestOutcome & Partial<Pick<Row, 'about'>>

/** Says what has come of a request. With `cancel`, what has not happened by now never will. */
export const settle = ({ transaction }: Pick<Connections, 'transaction'>, request: Settling) =>
  transaction(queries => soon(queries, () => look(queries, request))).catch((error): Settled => {
    if (isStillHeld(error)) return { state: 'running' }
    throw error
  })

async function look({ query }: Queries, { owners, key, cancel }: Settling): Promise<Settled> {
  const marks = await query<{ account: string }>(
    `insert into request (account, key, family) select unnest($1::text[]), $2, ''
    on conflict do nothing returning account`,
    [owners, key],
  )
  const own = marks.map(({ account }) => account)
  const others = owners.filter(owner => !own.includes(owner))
  const found = others.length ? await find({ query }, others, key) : undefined
  if (found || !cancel) await query('delete from request where account = any($1) and key = $2', [own, key])
  if (!found) return { state: cancel ? 'cancelled' : 'open' }
  if (!found.body) return { state: 'cancelled' }
  if (found.is_done) return { state: 'done', answer: found.answer, about: found.about }
  return { state: found.is_lost ? 'lost' : 'running' }
}

export const tidyRequests = job('tidyRequests', { everyMinutes: 60 * 24 })

export const forgetOldRequests = ({ query }: Queries) =>
  query(`delete from request where family is not null and created < now() - interval '${DAYS_KEPT} days'`)
