import { useState } from 'react'
import { type SingleRecord, useRecord } from '#client/core/data/useRecord.ts'

type Edited = 'CrmRecord' | 'CrmCustomer'

/** What a form is about: `ClosedNotice` tells of it. */
export interface EditedRecord<K extends Edited> extends SingleRecord<K> {
  /** It was deleted or closed to the person since the form was opened. */
  isGone: boolean
}

/** The record that a form changes. Taken from the person meanwhile, it stays there as it was, and so does all that they have typed. */
export function useEditedRecord<K extends Edited>(kind: K, id: string | null | undefined): EditedRecord<K> {
  const from = useRecord(kind, id)
  const { record, isLoading, error } = from
  const [known, setKnown] = useState(record)
  if (record && record !== known) setKnown(record)
  return { ...from, record: record ?? known, isGone: !record && !!known && !isLoading && !error }
}
