import type { Queries } from '#server/core/database/database.ts'
import { wordsSql } from '#server/core/records/kinds.ts'

interface FoundWorkspace {
  id: string
  name: string
  logo_url: string | null
  owner_name: string
  mutual_member_count: number
}

/** So many are shown at once. */
const MOST = 20
/** With fewer letters nobody looks for a certain one, but through all. */
const LEAST_LETTERS = 3

/**
 * Other workspaces whose names hold these words, or without any those in which people of this one are too. Those that do not
 * want to be found are left out, and those that either side has blocked. `isForBlocking` finds the latter too, and without
 * words just those that this workspace has blocked.
 */
export async function searchWorkspaces({ query }: Queries, workspace: string, text: string, isForBlocking = false) {
  const isWorded = !!text.trim()
  const values: unknown[] = [workspace, isForBlocking]
  const stands = wordsSql(text, value => `$${values.push(value)}`, 'found.words')
  const isBlocked = `coalesce(own.doc->'blocked_workspace_ids' ? found.id, false)`
  const isShared = `found.id in (
    select member.home from record own join record member on member.kind = own.kind
      and member.keys @> array['user_id:' || (own.doc->>'user_id')]
    where own.home = $1 and own.kind = 'WorkspaceMembership'
  )`
  const wanted = isWorded ? stands : [isForBlocking ? isBlocked : isShared]
  const open = await query<{ id: string }>(
    `select found.id from home join record found on found.id = home.id
    left join record theirs on theirs.home = found.id and theirs.kind = 'InteractionSettings'
    left join record own on own.home = $1 and own.kind = 'InteractionSettings'
    where ${["found.kind = 'Workspace'", ...wanted].join(' and ')}
      and found.id <> $1 and found.doc->'is_archived' is distinct from 'true'
      and (theirs.doc->'searchable' is distinct from 'false' or $2 and ${isBlocked})
      and ($2 or not coalesce(theirs.doc->'blocked_workspace_ids' ? $1, false) and not ${isBlocked})`,
    values,
  )
  return query<FoundWorkspace>(
    `select * from (
      select found.id, found.doc->>'name' name, found.doc->>'logo_url' logo_url,
        coalesce(owner.doc->>'full_name', '') owner_name, (
          select count(*) from record member join record own on own.home = $1 and own.kind = member.kind
            and own.doc->>'user_id' = member.doc->>'user_id' and own.doc->>'status' = 'active'
          where member.home = found.id and member.kind = 'WorkspaceMembership' and member.doc->>'status' = 'active'
        ) mutual_member_count
      from record found left join account owner on owner.email = found.doc->>'owner_email'
      where found.id = any($2)
    ) found where $3 or mutual_member_count > 0 order by mutual_member_count desc, name limit $4`,
    [workspace, open.map(({ id }) => id), isWorded ? text.trim().length >= LEAST_LETTERS : isForBlocking, MOST],
  )
}
