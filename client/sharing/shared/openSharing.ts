import { createDialog } from '#client/ui/kit/createDialog.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { SharedKind } from '#common/sharing/functions.ts'

export interface OpenedSharing {
  kind: SharedKind
  item: RecordOf<SharedKind>
}

const open = createDialog<OpenedSharing>(() => import('#client/sharing/SharingDialog.tsx'))

/** Opens the sharing dialog over any page: `openSharing('List', list)`. */
export const openSharing = <K extends SharedKind>(kind: K, item: RecordOf<K>) => open({ kind, item })
