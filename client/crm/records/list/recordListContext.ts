import { createContext, use } from 'react'
import type { RecordPlace } from '#client/crm/records/shared/recordGroups.ts'
import type { RecordOf } from '#common/core/records.ts'

type CrmRecord = RecordOf<'CrmRecord'>

/** So many can be handed on together. */
export const MOST_SELECTED = 50

interface RecordListState {
  /** Those that have room. */
  columns: readonly string[]
  isPhone: boolean
  /** There is room for the names of people beside their pictures. */
  hasNames: boolean
  places: readonly RecordPlace[]
  /** No heading says in which stage or status they are. */
  isFlat: boolean
  /** What the queues are called, by their ids. */
  queues: ReadonlyMap<string, string>
  selected: readonly CrmRecord[]
  /** `isRange`: with all between it and the one before. */
  select: (record: CrmRecord, isSelected: boolean, isRange: boolean) => void
  /** Notes which rows a group shows. What it answers ends that. */
  noteRows: (group: string, records: readonly CrmRecord[]) => () => void
  /** Gives a deal another stage. It shows at once, and is taken back if the server refuses. */
  move: (record: CrmRecord, place: RecordPlace) => Promise<unknown>
  rename: (record: CrmRecord, title: string) => void
}

export const RecordListContext = createContext<RecordListState | null>(null)

/** What all rows and cards of a list have in common. */
export function useRecordList() {
  const list = use(RecordListContext)
  if (!list) throw new Error('Rows and cards of records stand in a RecordList')
  return list
}
