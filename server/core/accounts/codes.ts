import { randomInt } from 'node:crypto'
import { hashToken, newToken } from '#server/core/accounts/links.ts'
import type { Queries } from '#server/core/database.ts'
import { Refusal } from '#server/core/errors.ts'

/** How long people wait before they can have another code. */
export const resendAfterSeconds = 60
const lifetime = `interval '10 minutes'`

export const newCode = () => String(randomInt(1_000_000)).padStart(6, '0')

/** Begins to ask somebody for a code. Whoever sends the code or enters it names this token. */
export async function openChallenge({ query }: Queries, account: string) {
  const token = newToken()
  await query('delete from challenge where until < now()')
  await query(`insert into challenge (token, account, until) values ($1, $2, now() + ${lifetime})`, [
    hashToken(token),
    account,
  ])
  return token
}

/** Notes that a code is to go out, and answers the id under which to store it. */
export async function claimSending({ query }: Queries, account: string, token: string) {
  await query('select from account where id = $1 for no key update', [account]) // of two at once, one has to wait
  const [last] = await query<{ wait: number | null }>(
    'select ceil($2 - extract(epoch from now() - max(sent)))::int wait from challenge where account = $1',
    [account, resendAfterSeconds],
  )
  const wait = last?.wait ?? 0
  if (wait > 0)
    throw new Refusal(403, 'CODE_TOO_SOON', 'Please wait a moment before you ask for another code.', {
      resendAfterSeconds: wait,
    })
  const [challenge] = await query<{ token: string }>(
    `update challenge set sent = now(), until = now() + ${lifetime}
    where token = $1 and account = $2 and until > now() returning token`,
    [hashToken(token), account],
  )
  if (!challenge) throw wrongCode()
  return challenge.token
}

/** Stores the hash of a new code in place of the one before. Answers whether anybody still waits for it. */
export async function storeCode({ query }: Queries, id: string, hash: string) {
  const sql = 'update challenge set code = $2 where token = $1 and until > now() returning token'
  return (await query(sql, [id, hash])).length > 0
}

export async function findCode({ query }: Queries, account: string, token: string) {
  const sql = 'select code from challenge where token = $1 and account = $2 and until > now()'
  const [challenge] = await query<{ code: string | null }>(sql, [hashToken(token), account])
  return challenge?.code ?? undefined
}

/** Ends a challenge whose code was right. Of two who enter it at the same moment, the second is refused. */
export async function spendCode({ query }: Queries, token: string, hash: string) {
  const spent = await query('delete from challenge where token = $1 and code = $2 returning token', [
    hashToken(token),
    hash,
  ])
  if (!spent.length) throw wrongCode()
}

export const wrongCode = () => new Refusal(403, 'WRONG_CODE', 'Verification code is invalid or expired')
