import { tooManyAttempts, tooManyCodes, tooManyPeople } from '#server/core/accounts/errors.ts'
import type { Queries } from '#server/core/database/database.ts'
import { tooMuchWritten } from '#server/core/errors.ts'
import { networkOf } from '#server/core/networkOf.ts'

const MOST_OF_DAY = 500

interface Counting {
  times?: number
  /** It counts for so much longer than a quarter of an hour. */
  longer?: string
}

/** Counts something under several keys, and answers those that have had more than `most` of it in a quarter of an hour. */
async function count(
  { query }: Queries,
  most: ReadonlyMap<string, number>,
  { times = 1, longer = '0' }: Counting = {},
) {
  await query(`delete from attempt where since < now() - interval '15 minutes'`)
  const counted = await query<{ key: string; count: number }>(
    `insert into attempt (key, count, since) select key, $2, now() + $3::interval from unnest($1::text[]) key order by key
    on conflict (key) do update set count = attempt.count + $2 returning key, count`,
    [[...most.keys()], times, longer],
  )
  return counted.filter(({ key, count }) => count > most.get(key)!).map(({ key }) => key)
}

/** Refuses to do something to so many people who may know nothing of it. `who` are all by whom it is counted. */
export async function countPeople(queries: Queries, what: string, who: string[], most: number, people: number) {
  if (!people) return
  const excessive = await count(queries, new Map(who.map(each => [`${what} by ${each}`, most])), { times: people })
  if (excessive.length) throw tooManyPeople()
}

/** Whoever has done too much can go on tomorrow, and not a day after they began. */
const today = () => new Date().toISOString().slice(0, 10)

/** Refuses to write to more such people in a day. Call it after `countPeople`, or one long list that is refused uses up the day. */
export async function countPeopleOfDay(queries: Queries, who: string, people: number) {
  if (!people) return
  const most = new Map([[`people of ${who} on ${today()}`, MOST_OF_DAY]])
  if ((await count(queries, most, { times: people, longer: '1 day' })).length) throw tooMuchWritten()
}

/** So many may sign up in a day by the invitations of one person, or from one network by those of all: anybody can make such a link. */
const MOST_INVITED = 2000

/**
 * The same for mails that strangers have sent to an address from a network. `host`: who has let them in, if somebody has. By the address
 * alone, somebody could keep its owner from signing up.
 */
export async function countMailOfDay(queries: Queries, to: string, network: string, host?: string) {
  const most = new Map([[`mails to ${to} from ${network} on ${today()}`, 20]])
  if (host) for (const by of [`by ${host}`, `in ${network}`]) most.set(`invited ${by} on ${today()}`, MOST_INVITED)
  else most.set(`mails from ${network} on ${today()}`, MOST_OF_DAY)
  if ((await count(queries, most, { longer: '1 day' })).length) throw tooMuchWritten()
}

/**
 * Refuses to send more codes in a day. Each may cost the platform something, and go to somebody who knows nothing of it: `isNew`, as long
 * as nobody has shown that the address or number is theirs. A whole company may do so from one network.
 */
export async function countCode(
  queries: Queries,
  { account, to, address, isNew }: { account: string; to: string; address: string; isNew: boolean },
) {
  const most = isNew
    ? new Map([
        [`new contacts of ${account}`, 10],
        [`new contact ${to}`, 10],
        [`new contacts from ${networkOf(address)}`, 300],
      ])
    : new Map([[`codes of ${account}`, 100]])
  if ((await count(queries, most, { longer: '1 day' })).length) throw tooManyCodes()
}

/** In a quarter of an hour. A whole office may begin by one invitation. */
const MOST_FROM_NETWORK = { guess: 100, mail: 100, meeting: 100, invited: 1000 }

/**
 * Counts an attempt to guess something about an account, and refuses it after too many in a quarter of an hour. It counts
 * before the outcome is known, so that attempts at the same moment count too. Call the answer when it was no guess.
 *
 * What others try elsewhere keeps nobody out where they are signed in already, on whichever device. Whoever asks for mails
 * guesses nothing: an office in which many do so can still sign in. And a `device` on which the person was signed in before counts by
 * itself: see `findOwnDevice`.
 */
export async function countAttempt(
  queries: Queries,
  account: string,
  address: string,
  { kind = 'guess', device }: { kind?: keyof typeof MOST_FROM_NETWORK; device?: string } = {},
) {
  const { query } = queries
  const most = new Map(
    device
      ? [[`${account} on ${device}`, 10]]
      : [
          [`${account} from ${networkOf(address)}`, 10],
          // Many people can share an address, and a stranger must not lock somebody out so easily.
          [`${kind} from ${networkOf(address)}`, MOST_FROM_NETWORK[kind]],
          [account, 100],
        ],
  )
  const excessive = await count(queries, most)
  const isAtHome = async () =>
    excessive.join() === account &&
    (
      await query('select from session where address = $1 and account = (select id from account where email = $2)', [
        address,
        account,
      ])
    ).length > 0
  if (excessive.length && !(await isAtHome())) throw tooManyAttempts()
  // In the order in which they are counted, or two who sign in at once could wait for each other.
  const own = 'select key from attempt where key = any($1) order by key for update'
  return () => query(`update attempt set count = count - 1 where key in (${own})`, [[...most.keys()]])
}
