import { entities } from '#client/core/data/entities.ts'
import type { Kind, RecordOf } from '#common/core/records.ts'
import type { Page } from '#common/core/search.ts'

/** Every record of a kind in the open workspace, as the server has it now. If a page cannot be read, all of it fails. */
export async function readAll<K extends Kind>(kind: K): Promise<RecordOf<K>[]> {
  const records: RecordOf<K>[] = []
  let planningCursor: string | null = null
  do {
    const page: Page<RecordOf<K>> = await entities[kind].filter({}, 'created_date' as never, 2000, {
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
