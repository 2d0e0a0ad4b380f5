import type { RecordOf } from '#common/core/records.ts'
import type { Changing } from '#server/core/feature.ts'
import { job, type Working } from '#server/core/jobs/jobs.ts'

interface Cancelled {
  workspace: string
  import_id: string
}

export const dropRows = job<Cancelled, { hasBegun: true }>('dropCrmImportRows', { isLong: true, about: 'import_id' })
/** So many go together. */
const ROWS = 500

export async function cancelImport({ import_id }: { import_id: string }, c: Changing): Promise<RecordOf<'CrmImport'>> {
  const cancelled = await c.asSystem.update('CrmImport', import_id, { status: 'CANCELLED', file_url: null })
  await c.start(dropRows, { workspace: c.caller.workspace, import_id })
  return cancelled
}

/** What was decided stays. */
export async function dropWaitingRows(
  { workspace, import_id }: Cancelled,
  { change }: Pick<Working<{ hasBegun: true }>, 'change'>,
) {
  const query = { import_id, state: ['ERROR', 'DUPLICATE', 'READY'] }
  const dropSome = () =>
    change(async c => {
      const own = c.systemIn(workspace)
      const rows = await own.list('CrmImportRow', { query, limit: ROWS })
      await Promise.all(rows.map(({ id }) => own.remove('CrmImportRow', id)))
      c.keep({ hasBegun: true })
      return rows.length === ROWS
    })
  while (await dropSome());
}
