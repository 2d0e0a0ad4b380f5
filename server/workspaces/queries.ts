import type { Queries } from '#server/core/database/database.ts'

/** The workspaces that have invited whoever has this address. Each is asked by the index: next to all records there are, that takes no time. */
export const findInviting = ({ query }: Queries, email: string) =>
  query<{ id: string }>(
    `select id from home where suspended is null and exists (
      select from record where home = home.id and kind = 'WorkspaceInvite' and doc->>'user_email' = $1
    )`,
    [email],
  )
