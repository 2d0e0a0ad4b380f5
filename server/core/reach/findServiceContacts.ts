import type { Queries } from '#server/core/database/database.ts'

/** The accounts that hear of the service itself: who owns a workspace, and which verified members they have chosen. */
export async function findServiceContacts({ query }: Queries) {
  const found = await query<{ id: string }>(
    `select account.id from home
    join record workspace on workspace.id = home.id and workspace.kind = 'Workspace'
    join account on email = workspace.doc->>'owner_email'
    where suspended is null
    union
    select account.id from home
    join record contacts on contacts.home = home.id and contacts.kind = 'ServiceContacts'
    join account on contacts.doc->'selected'->'incident' ? email and account.doc->'email_verified' = 'true'
    join record membership on membership.home = home.id and membership.kind = 'WorkspaceMembership'
      and membership.keys @> array['user_id:' || account.id] and membership.doc->>'status' = 'active'
    where suspended is null`,
  )
  return found.map(({ id }) => id)
}
