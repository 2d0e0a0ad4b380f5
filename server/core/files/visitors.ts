import { randomUUID } from 'node:crypto'
import { makeLink, openLink } from '#server/core/accounts/links.ts'
import type { Connections, Queries } from '#server/core/database/database.ts'
import { tooManyFiles } from '#server/core/files/errors.ts'
import type { Allowance } from '#server/core/files/room.ts'

const purpose = 'visitor-files'
const LIFETIME_MS = 7 * 24 * 3_600_000

/** The photographs of a report, or an application with its certificates. */
const visitorAllowance: Allowance = { bytes: 100 * 2 ** 20, files: 20 }
/** Of whoever may send what a feature says, however small they are. */
const MOST_FILES = 200
/** Within a day: at a fair many people share an address. */
const MOST_BYTES = { address: 2 ** 30, form: 5 * 2 ** 30 }

/** How many bytes a file may have, all of one visitor, and what all visitors send within a day. */
interface VisitorLimits {
  file: number
  all: number
  day: number
}

/** Under which name the files of a visitor are kept whom the feature itself knows again. */
export const visitorNamed = (visitor: string, form: string) => `visitor ${visitor} ${form}`

/**
 * Lets somebody who is not signed in send a few files for a form. Whoever then stores something for them names the grant again. A feature
 * that knows its visitors can say what each of them may send.
 */
export const grantFiles = (
  queries: Queries,
  form: string,
  { visitor = randomUUID(), most }: { visitor?: string; most?: VisitorLimits } = {},
) => {
  const limits = most ? ` ${most.file}/${most.all}/${most.day}` : ''
  return makeLink(queries, purpose, visitorNamed(visitor, form) + limits, new Date(Date.now() + LIFETIME_MS))
}

/** Under which name the files of a grant are kept: no account is called so. */
export const findVisitor = async (queries: Queries, grant: string) => (await findSender(queries, grant)).account

/** The same, and how much they may send. */
export async function findSender(queries: Queries, grant: string) {
  const [kind, visitor, form, limits] = (await openLink(queries, purpose, grant)).split(' ')
  const [file = Infinity, all = visitorAllowance.bytes, day] = limits?.split('/').map(Number) ?? []
  return {
    account: `${kind} ${visitor} ${form}`,
    most: { bytes: all, files: limits ? MOST_FILES : visitorAllowance.files },
    mostOfOne: file,
    mostOfDay: day,
  }
}

/**
 * Refuses what would let one address, or all who fill in one form, take much of the disk. `announced`: so much more is to come, which does not
 * count yet.
 */
export const countVisitorBytes = (
  { transaction }: Pick<Connections, 'transaction'>,
  visitor: string,
  address: string,
  bytes: number,
  { mostOfForm = MOST_BYTES.form, announced = 0 }: { mostOfForm?: number; announced?: number } = {},
) =>
  transaction(async ({ query }) => {
    await query(`delete from visitor_bytes where since < now() - interval '1 day'`)
    const most = { [`address ${address}`]: MOST_BYTES.address, [`form ${visitor.split(' ')[2]}`]: mostOfForm }
    const counted = await query<{ key: string; bytes: number }>(
      `insert into visitor_bytes (key, bytes) select key, $2 from unnest($1::text[]) key order by key
      on conflict (key) do update set bytes = visitor_bytes.bytes + $2 returning key, bytes::float8`,
      [Object.keys(most), bytes],
    )
    if (counted.some(({ key, bytes }) => bytes + announced > most[key]!)) throw tooManyFiles()
  })

/** What they have sent, and named in nothing for a day. They may still be filling in. */
export async function findLeftByVisitors({ query }: Queries) {
  const left = await query<{ key: string }>(
    `select key from file where account like 'visitor %' and unnamed < now() - interval '1 day'`,
  )
  return left.map(({ key }) => key)
}
