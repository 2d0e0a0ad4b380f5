import { useRecord } from '#client/core/data/useRecord.ts'

/** A document or one of its versions, with its text: what is known from a list comes first, and has none. */
export function useWithText<K extends 'Doc' | 'DocRevision'>(kind: K, id: string | null | undefined) {
  const { record, isLoading, ...reading } = useRecord(kind, id)
  const isWhole = !record || 'body_rich' in record
  return { ...reading, record: isWhole ? record : undefined, isLoading: isLoading || !isWhole }
}
