import { callable } from '#client/core/data/serverFunctions.ts'
import { downloadBlob } from '#client/core/files/downloads.ts'
import type { PageSearchOf } from '#common/core/search.ts'
import type { JournalBundle } from '#common/crm/lifecycle/functions.ts'
import * as functions from '#common/crm/lifecycle/functions.ts'

export const {
  saveRetentionPolicy,
  saveLegalHold,
  reviewErasure,
  eraseCustomer,
  readJournalState,
  reviewRestore,
  reapplyErasures,
} = callable(functions)
const { exportErasureJournal } = callable(functions)

/** Archived customers, or those of them who are called so. */
export const searchLeaving = (text?: string) =>
  ({
    query: { canonical_id: null, erased_at: null },
    where: [{ field: 'archived_at', texts: ['', ''], isRange: true }],
    sort: 'archived_at',
    text,
    limit: 50,
  }) satisfies PageSearchOf<'CrmCustomer'>

/** Where the next page of the journal begins, in the journal as it was at the first one. */
export interface JournalPlace {
  after: number
  headHash: string
}

/** Saves a page of the journal as a file, and answers where the next one begins, if there is more. */
export async function exportErasureJournalPage(place?: JournalPlace): Promise<JournalPlace | undefined> {
  const { checkpoint, entries, nextAfter } = await exportErasureJournal(place ?? {})
  const page: JournalBundle = { checkpoint, entries }
  const file = new Blob([JSON.stringify(page, null, 2)], { type: 'application/json' })
  await downloadBlob(file, `crm-erasure-journal-${entries[0]?.sequence ?? 0}.json`)
  return nextAfter === undefined ? undefined : { after: nextAfter, headHash: checkpoint.headHash }
}

const MOST_BYTES = 4 * 2 ** 20

/** What a file of the journal holds. The server looks at the rest. Nothing if it can be none. */
export async function readJournalFile(file: File | undefined): Promise<JournalBundle | undefined> {
  if (!file || file.size > MOST_BYTES) return
  try {
    const { checkpoint, entries } = JSON.parse(await file.text()) as JournalBundle
    return { checkpoint, entries }
  } catch {
    return undefined
  }
}
