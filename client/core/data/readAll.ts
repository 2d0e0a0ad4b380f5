import { entities } from '#client/core/data/entities.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import type { Kind, RecordOf } from '#common/core/records.ts'
import type { Page, SearchOf } from '#common/core/search.ts'

/**
 * Every record of a kind in the open workspace, or every one that fits, as the server has it now. If a page cannot be read, all
 * of it fails.
 */
export async function readAll<K extends Kind>(
  kind: K,
  { query, sort = 'created_date' as never, ...search }: Omit<SearchOf<K>, 'limit'> = {},
): Promise<RecordOf<K>[]> {
  const records: RecordOf<K>[] = []
  let planningCursor: string | null = null
  // What a partner shares with the workspace is not part of it.
  const wanted = query ?? ({ workspace_id: getActiveWorkspaceId() } as SearchOf<K>['query'])
  do {
    const page: Page<RecordOf<K>> = await entities[kind].filter(wanted, sort, 2000, {
      ...search,
      includeSnapshot: true,
      planningCursor,
      fresh: true,
      staleIfError: false,
      __timeoutMs: 600_000,
    })
    records.push(...page.rows)
    planningCursor = page.next
  } while (planningCursor)
  return records
}
