import { handleTaken, wrongHandle } from '#server/core/accounts/errors.ts'
import type { Queries } from '#server/core/database/database.ts'

/** Gives somebody this name in place of theirs, and answers whether they have it now. */
async function claim({ query }: Queries, account: string, handle: string) {
  await query('insert into handle (handle, account) values ($1, $2) on conflict do nothing', [handle, account])
  const [row] = await query<{ account: string }>('select account from handle where handle = $1', [handle])
  if (row?.account !== account) return false
  await query('delete from handle where account = $1 and handle <> $2', [account, handle])
  return true
}

/** The name by which people find somebody from other workspaces. Who has chosen none is given one like their address. */
export async function readHandle(queries: Queries, account: string) {
  const [row] = await queries.query<{ handle: string | null; email: string }>(
    'select handle, email from account left join handle on handle.account = account.id where account.id = $1',
    [account],
  )
  if (row!.handle) return row!.handle
  const name = row!.email.split('@', 1)[0]!.replace(/[^a-z0-9._]/g, '')
  const start = (/^[a-z]/.test(name) ? name : `me.${name}`).slice(0, 24).padEnd(3, '0')
  for (let number = 1; ; number++) {
    const handle = number === 1 ? start : `${start}${number}`
    if (await claim(queries, account, handle)) return handle
  }
}

/** The same for others to read: nothing, as long as somebody has none. */
export async function knownHandle({ query }: Queries, email: string) {
  const sql = 'select handle from handle join account on account.id = handle.account where email = $1'
  return (await query<{ handle: string }>(sql, [email]))[0]?.handle ?? null
}

/** Answers the name as it is kept: in small letters, without the @. */
export async function changeHandle(queries: Queries, account: string, typed: string) {
  const handle = typed.trim().replace(/^@/, '').toLowerCase()
  if (!/^[a-z][a-z0-9._]{2,31}$/.test(handle)) throw wrongHandle()
  if (!(await claim(queries, account, handle))) throw handleTaken()
  return handle
}

/** The address of whoever has this name now. */
export async function findHandle({ query }: Queries, typed: string) {
  const sql = 'select email from handle join account on account.id = handle.account where handle = $1'
  return (await query<{ email: string }>(sql, [typed.trim().replace(/^@/, '').toLowerCase()]))[0]?.email
}
