import { principalKey } from '#common/access/principals.ts'
import type { Queries } from '#server/core/database/database.ts'
import type { Writes } from '#server/core/feature.ts'

const all = { limit: 100_000 }

/**
 * Takes back all that was opened to people by name in a workspace that they have left: if they come back, it is shared with them anew. What
 * they were kept out of stays closed to them. `ids`: only these records.
 */
export async function closeTo(
  emails: readonly string[],
  workspace: string,
  inside: Writes,
  queries: Queries,
  ids?: string[],
) {
  const named = {
    query: {
      principal_type: 'USER',
      principal_id: emails.map(email => principalKey('USER', email).slice(5)),
      ...(ids && { id: ids }),
    },
    ...all,
  } as const
  for (const { id, access_level } of await inside.list('EntityAccess', named))
    if (!['DENY', 'NONE'].includes(access_level)) await inside.remove('EntityAccess', id)
  for (const { id, override_type } of await inside.list('ListOverride', named))
    if (override_type === 'ALLOW') await inside.remove('ListOverride', id)
  const without = (named: string[] | undefined) => named?.filter(email => !emails.includes(email))
  for (const { kind, id } of await findNaming(queries, workspace, emails, ids))
    await inside.update(kind, id, ({ member_emails, direct_member_emails }) => ({
      member_emails: without(member_emails),
      ...(direct_member_emails && { direct_member_emails: without(direct_member_emails) }),
    }))
}

/**
 * What is kept for some people, of whom one has one of these addresses. Tasks go by who works on them, and the conversation with a partner by who
 * takes part: somebody who has left here may still do so from there.
 */
const findNaming = ({ query }: Queries, home: string, emails: readonly string[], ids?: readonly string[]) =>
  query<{ kind: 'List'; id: string }>(
    `select kind, id from record where home = $1 and doc->'member_emails' ?| $2 and kind = any(
      array['Space', 'Folder', 'List', 'DocumentLibrary', 'DocumentFolder', 'DocumentEntry', 'Doc', 'Canvas', 'View',
      'ChatChannel']
    ) and (kind <> 'ChatChannel' or doc->>'source' is distinct from 'workspace_interaction')
      and ($3::text[] is null or id = any($3))`,
    [home, emails, ids ?? null],
  )
