import { useState } from 'react'
import type { RecordList } from '#client/core/data/useRecords.ts'
import type { Kind } from '#common/core/records.ts'

/** What the search before has found, until the next one is answered: a screen that people filter does not empty in between. */
export function useSteady<K extends Kind>(list: RecordList<K>) {
  const isWaiting = list.isLoading && !list.records.length
  const [last, setLast] = useState(list)
  if (!isWaiting && last.records !== list.records) setLast(list)
  return isWaiting ? last : list
}
