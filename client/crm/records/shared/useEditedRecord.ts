import { useState } from 'react'
import { useRecord } from '#client/core/data/useRecord.ts'

type Edited = 'CrmRecord' | 'CrmCustomer'

/**
 * The record that a form changes. Deleted or closed to the person meanwhile (`isGone`, of which `ClosedNotice` tells), it stays there
 * as it was, and so does all that they have typed.
 */
export function useEditedRecord<K extends Edited>(kind: K, id: string | null | undefined) {
  const from = useRecord(kind, id)
  const { record, isLoading, error } = from
  const [known, setKnown] = useState(record)
  if (record && record !== known) setKnown(record)
  return { ...from, record: record ?? known, isGone: !record && !!known && !isLoading && !error }
}
