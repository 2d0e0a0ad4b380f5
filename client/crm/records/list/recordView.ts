import { useState } from 'react'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { usePreference } from '#client/core/device/usePreference.ts'
import { isRecord } from '#common/core/isRecord.ts'
import type { RecordFilters, RecordSearch } from '#common/crm/records/list/recordFilters.ts'
import { RECORD_LAYOUTS, type RecordLayout, type RecordPresentation } from '#common/crm/records/list/records.ts'
import type { CrmRecordKind } from '#common/crm/records/records.ts'

/** How somebody looks at the records of a kind. */
export interface RecordView {
  /** Missing until they have chosen one. */
  layout?: RecordLayout
  filters: RecordFilters
  presentation: RecordPresentation
  /** Groups that they have opened or closed themselves. */
  folded: Record<string, boolean>
  /** The saved view that they have applied last. */
  viewId?: string
}

const usual: Record<CrmRecordKind, readonly string[]> = {
  LEAD: ['customer', 'owner', 'updatedAt'],
  DEAL: ['customer', 'amount', 'expectedClose', 'owner'],
  TICKET: ['customer', 'owner', 'updatedAt'],
  QUOTE: ['customer', 'amount', 'owner', 'updatedAt'],
}
const isOneOf = <Value extends string>(values: readonly Value[], value: unknown): value is Value =>
  values.some(each => each === value)

const readers = new Map<CrmRecordKind, (stored: unknown) => RecordView>()
/** Reads what this device holds, however old that is. */
function readerFor(kind: CrmRecordKind) {
  const known = readers.get(kind)
  if (known) return known
  const read = (stored: unknown): RecordView => {
    const { layout, filters, presentation, folded, viewId } = isRecord(stored) ? stored : {}
    const { columns, sort, isFlat } = isRecord(presentation) ? presentation : {}
    const { field, direction } = isRecord(sort) ? sort : {}
    return {
      layout: isOneOf(RECORD_LAYOUTS, layout) ? layout : undefined,
      filters: isRecord(filters) ? (filters as RecordFilters) : {},
      presentation: {
        columns: Array.isArray(columns) ? columns.map(String) : [...usual[kind]],
        sort: {
          field: typeof field === 'string' ? field : 'updatedAt',
          direction: direction === 'asc' ? 'asc' : 'desc',
        },
        ...(isFlat === true && { isFlat }),
      },
      folded: isRecord(folded) ? (folded as Record<string, boolean>) : {},
      viewId: typeof viewId === 'string' ? viewId : undefined,
    }
  }
  readers.set(kind, read)
  return read
}

/** What somebody has typed into a search is there again when they come back from a record, and gone with the page. */
const searches = new Map<string, RecordSearch>()

export function useRecordView(kind: CrmRecordKind) {
  const { workspace, accountId } = useWorkspaceAccess()
  const key = `ririda:crm-list:${accountId}:${workspace?.id}:${kind}`
  const [view, change] = usePreference(key, readerFor(kind))
  const [search, setSearch] = useState((): RecordSearch => searches.get(key) ?? { text: '' })
  return {
    view,
    change: (patch: Partial<RecordView>) => change(now => ({ ...now, ...patch })),
    search,
    find: (next: RecordSearch) => {
      searches.set(key, next)
      setSearch(next)
    },
  }
}
