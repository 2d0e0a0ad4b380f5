import type { Queries } from '#server/core/database/database.ts'

type Asking = Pick<Queries, 'query'>

export interface KnownConnection {
  id: string
  account: string
}

/** What a person connects rests while the platform has shut them out. */
const isOpen = `not exists (select from account where id = people[1] and account.doc->>'status' = 'DISABLED')`

/** Those that can be read. Whoever asks again and again with a wrong password is kept out in the end. */
export const listConnections = ({ query }: Asking, { account = null }: { account?: string | null } = {}) =>
  query<KnownConnection>(
    `select id, people[1] account from record
    where kind = 'CalendarConnection' and home is null and ($1::text is null or people = array[$1])
      and doc->>'last_error' is distinct from 'REFUSED' and not doc->'capabilities' ? 'subscription' and ${isOpen}`,
    [account],
  )

export async function findConnection({ query }: Asking, id: string) {
  const [found] = await query<KnownConnection & { isSubscription: boolean }>(
    `select id, people[1] account, doc->'capabilities' ? 'subscription' "isSubscription" from record
    where id = $1 and kind = 'CalendarConnection' and ${isOpen}`,
    [id],
  )
  return found
}

/** Who of these has an outside calendar to which copies can go. */
export const findConnected = async ({ query }: Asking, accounts: readonly string[]) =>
  (
    await query<{ account: string }>(
      `select distinct people[1] account from record
      where kind = 'CalendarConnection' and people && $1 and not doc->'capabilities' ? 'subscription'`,
      [accounts],
    )
  ).map(({ account }) => account)

/** Who has copies of these meetings or tasks in an outside calendar. */
export const findHolders = ({ query }: Asking, ids: readonly string[]) =>
  query<{ account: string; id: string }>(
    `select distinct people[1] account, doc->>'ririda_event_id' id from record
    where kind = 'CalendarExternalEvent' and keys && $1`,
    [ids.map(id => `ririda_event_id:${id}`)],
  )

/** In which workspace a task lies, or a meeting was planned, for what goes by the rights that somebody has there. */
export async function findWorkspaceOf({ query }: Asking, id: string) {
  const [found] = await query<{ workspace: string | null }>(
    `select coalesce(home, doc->>'source_workspace_id') workspace from record where id = $1 and kind in ('Task', 'Meeting')`,
    [id],
  )
  return found?.workspace ?? ''
}
