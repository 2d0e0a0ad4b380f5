import { randomInt } from 'node:crypto'
import type { CodeChannel } from '#common/account/codes.ts'
import { codeTooSoon, wrongCode } from '#server/core/accounts/errors.ts'
import { hashToken, newToken } from '#server/core/accounts/links.ts'
import type { Queries } from '#server/core/database/database.ts'

export type CodePurpose = 'step-up' | 'sign-in' | 'contact'

/** Where codes for somebody can go. */
export type Destinations = Partial<Record<CodeChannel, string>>

/** Somebody is asked for a code. */
export interface Challenge {
  account: string
  purpose: CodePurpose
  destinations: Destinations
  /** The one that the newest code took. */
  channel: CodeChannel | null
  /** Only its hash. */
  code: string | null
}

/** How long people wait before they can have another code. */
export const resendAfterSeconds = 60
export const lifetimeSeconds = 600
const lifetime = `interval '${lifetimeSeconds} seconds'`

export const newCode = () => String(randomInt(1_000_000)).padStart(6, '0')

/** Begins to ask somebody for a code. Whoever sends the code or enters it names this token. */
export async function openChallenge(
  { query }: Queries,
  purpose: CodePurpose,
  account: string,
  destinations: Destinations,
) {
  const token = newToken()
  await query('delete from challenge where until < now()')
  await query(
    `insert into challenge (token, purpose, account, destinations, until) values ($1, $2, $3, $4, now() + ${lifetime})`,
    [hashToken(token), purpose, account, JSON.stringify(destinations)],
  )
  return token
}

/** With an `account`, only if it is the one that is asked. */
export async function findChallenge({ query }: Queries, purposes: CodePurpose[], token: string, account?: string) {
  const [challenge] = await query<Challenge>(
    `select account, purpose, destinations, channel, code from challenge
    where token = $1 and purpose = any($2) and account = coalesce($3, account) and until > now()`,
    [hashToken(token), purposes, account],
  )
  if (!challenge) throw wrongCode()
  return challenge
}

/**
 * Notes that a code is to go out, and answers the id under which to store it. Whoever has mistyped their number can have a
 * code for the right one at once, but not for ever more numbers.
 */
export async function claimSending(
  { query }: Queries,
  token: string,
  { account, destinations }: Challenge,
  channel: CodeChannel,
) {
  await query('select from account where id = $1 for no key update', [account]) // of two at once, one has to wait
  const [last] = await query<{ wait: number | null; open: number }>(
    `select ceil($2 - extract(epoch from now() - max(sent) filter (where destinations ->> channel = $3)))::int wait,
      count(sent)::int open
    from challenge where account = $1`,
    [account, resendAfterSeconds, destinations[channel]],
  )
  const wait = last!.open >= 5 ? resendAfterSeconds : (last!.wait ?? 0)
  if (wait > 0)
    throw codeTooSoon().with({
      resendAfterSeconds: wait,
    })
  const [challenge] = await query<{ token: string }>(
    `update challenge set sent = now(), until = now() + ${lifetime}, channel = $2
    where token = $1 and until > now() returning token`,
    [hashToken(token), channel],
  )
  if (!challenge) throw wrongCode()
  return challenge.token
}

/** Stores the hash of a new code in place of the one before. Answers where it is to go, if anybody still waits for it. */
export async function storeCode({ query }: Queries, id: string, hash: string) {
  const [challenge] = await query<{ account: string; channel: CodeChannel; destination: string }>(
    `update challenge set code = $2 where token = $1 and until > now()
    returning account, channel, destinations ->> channel destination`,
    [id, hash],
  )
  return challenge
}

/** Ends a challenge whose code was right. Of two who enter it at the same moment, the second is refused. */
export async function spendCode({ query }: Queries, token: string, hash: string) {
  const spent = await query('delete from challenge where token = $1 and code = $2 returning token', [
    hashToken(token),
    hash,
  ])
  if (!spent.length) throw wrongCode()
}
