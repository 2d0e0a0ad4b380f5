import { randomInt } from 'node:crypto'
import { newToken } from '#server/core/accounts/links.ts'
import type { Queries } from '#server/core/database/database.ts'

/** Sets the password with which people begin whose accounts a workspace makes. It is a hash. */
export const saveStartingPassword = ({ query }: Queries, workspace: string, password: string) =>
  query(
    `insert into starting_password (home, password) values ($1, $2)
    on conflict (home) do update set password = excluded.password`,
    [workspace, password],
  )

export async function readStartingPassword({ query }: Queries, workspace: string) {
  const sql = 'select password from starting_password where home = $1'
  return (await query<{ password: string }>(sql, [workspace]))[0]?.password
}

/** One that an administrator reads out to somebody, who then chooses their own. */
export const newTemporaryPassword = () =>
  `Ririda-${newToken()
    .replace(/[^a-z]/g, '')
    .slice(0, 6)}-${randomInt(1000, 10_000)}`
