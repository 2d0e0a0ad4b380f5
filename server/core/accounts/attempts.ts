import type { Queries } from '#server/core/database.ts'
import { Refusal } from '#server/core/errors.ts'

/**
 * Counts an attempt to guess something about an account, and refuses it after too many in a quarter of an hour. It counts
 * before the outcome is known, so that attempts at the same moment count too. Call the answer when it was no guess.
 *
 * What others try elsewhere keeps nobody out where they are signed in already, on whichever device.
 */
export async function countAttempt({ query }: Queries, account: string, address: string) {
  const most = new Map([
    [`${account} from ${address}`, 10],
    // Many people can share an address, and a stranger must not lock somebody out so easily.
    [`from ${address}`, 100],
    [account, 100],
  ])
  const keys = [...most.keys()]
  await query(`delete from attempt where since < now() - interval '15 minutes'`)
  const counted = await query<{ key: string; count: number }>(
    `insert into attempt (key, count) select key, 1 from unnest($1::text[]) key order by key
    on conflict (key) do update set count = attempt.count + 1 returning key, count`,
    [keys],
  )
  const excessive = counted.filter(({ key, count }) => count > most.get(key)!).map(({ key }) => key)
  const isAtHome = async () =>
    excessive.join() === account &&
    (
      await query('select from session where address = $1 and account = (select id from account where email = $2)', [
        address,
        account,
      ])
    ).length > 0
  if (excessive.length && !(await isAtHome()))
    throw new Refusal(403, 'TOO_MANY_ATTEMPTS', 'There were too many attempts. Please try again in 15 minutes.')
  return () => query('update attempt set count = count - 1 where key = any($1)', [keys])
}
