import { createHash } from 'node:crypto'
import { Refusal } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'

type Asking = Pick<Changing, 'caller' | 'queries'>

interface Row {
  body: string | null
  answer: unknown
}

/**
 * Does something once, however often its caller asks for it under the same key, and answers the same each time. It is
 * remembered with all else that this change stores, or not at all. Without a key each time counts by itself.
 */
export async function once<Answer extends object>(
  { caller, queries: { query, send } }: Asking,
  key: string | undefined,
  body: unknown,
  work: () => Promise<Answer>,
): Promise<Answer> {
  if (!key) return work()
  const hash = createHash('sha256').update(JSON.stringify(body)).digest('base64')
  const name = [caller.account, key]
  // If the same is under way elsewhere, this waits until it is stored or given up.
  const [own] = await query('insert into request values ($1, $2, $3) on conflict do nothing returning key', [
    ...name,
    hash,
  ])
  if (!own) {
    const [earlier] = await query<Row>('select body, answer from request where account = $1 and key = $2', name)
    if (!earlier?.body) throw new Refusal(409, 'REQUEST_CANCELLED', 'This request was cancelled.')
    if (earlier.body !== hash)
      throw new Refusal(409, 'REQUEST_KEY_USED', 'This request key belongs to another request.')
    return earlier.answer as Answer
  }
  const answer = await work()
  send('update request set answer = $3 where account = $1 and key = $2', [...name, JSON.stringify(answer)])
  return answer
}

/** Makes sure that a request never happens. Answers what came of it, if it has happened already. */
export async function cancelRequest({ caller, queries: { query } }: Asking, key: string): Promise<unknown> {
  const name = [caller.account, key]
  await query('insert into request values ($1, $2) on conflict do nothing', name)
  const [request] = await query<Row>('select answer from request where account = $1 and key = $2', name)
  return request?.answer ?? null
}
