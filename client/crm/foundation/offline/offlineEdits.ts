import { crmDrafts, draftKey } from '#client/ui/requests/crmDrafts.ts'
import { isSame } from '#common/core/isSame.ts'
import type { OfflineEdit, OfflineRecordItem } from '#common/crm/foundation/offline/offlinePack.ts'

const keyOf = () => draftKey('OFFLINE_SYNC', '')
const read = () => crmDrafts.get(keyOf())

/** `from` stands in the file already, and `to` is what the person wants. */
function write(id: string, { from, to }: { from?: unknown; to?: unknown }) {
  const { [id]: _, ...others } = read()
  crmDrafts.set(keyOf(), from || to ? { ...others, [id]: { from, to } } : others)
}

/**
 * What somebody changes of the records that they have taken along. It outlives those: whoever has turned to another window opens
 * their file again, and goes on.
 */
export const offlineEdits = {
  subscribe: crmDrafts.subscribe,
  getSnapshot: read,
  get: (id: string) => read()[id]?.to as OfflineEdit | undefined,
  change: (id: string, edit?: OfflineEdit) => write(id, { from: read()[id]?.from, to: edit }),
  forget: (id: string) => write(id, {}),
  clear: () => crmDrafts.set(keyOf(), {}),
  /** Adds what stands in a file. What the person has typed since is newer. */
  take(items: OfflineRecordItem[]) {
    for (const { id, edit } of items) if (edit) write(id, { to: edit, ...read()[id], from: edit })
  },
  /** They stand in the file now. */
  markSaved(items: OfflineRecordItem[]) {
    for (const { id, edit } of items) write(id, { from: edit, to: read()[id]?.to })
  },
  areUnsaved: () => Object.values(read()).some(({ from, to }) => !isSame(from, to)),
}
