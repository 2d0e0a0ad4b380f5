import { hashToken } from '#server/core/accounts/links.ts'
import type { Queries } from '#server/core/database/database.ts'

export const rememberedSeconds = 90 * 24 * 3600

/** Somebody has entered a code on this device, and wants it to do for the next times. Several people may share it. */
export async function rememberDevice({ query }: Queries, token: string, account: string) {
  await query('delete from device where until < now()')
  await query(
    `insert into device (token, account, until) values ($1, $2, now() + interval '${rememberedSeconds} seconds')
    on conflict (token, account) do update set until = excluded.until`,
    [hashToken(token), account],
  )
}

export async function isRemembered({ query }: Queries, token: string, account: string) {
  const sql = 'select from device where token = $1 and account = $2 and until > now()'
  return (await query(sql, [hashToken(token), account])).length > 0
}

export const forgetDevices = ({ query }: Queries, account: string) =>
  query('delete from device where account = $1', [account])
