import { useRecordLevel } from '#client/crm/records/shared/useRecordLevel.ts'
import type { RecordOf } from '#common/core/records.ts'

const nobodys = { owner_email: '' }

/** How far the person gets with a price book. What is archived is only read. */
export function useBookLevel(book: RecordOf<'CrmPriceBook'> | undefined) {
  const level = useRecordLevel(book ?? nobodys)
  return { ...level, canPublish: level.canEdit && !book?.archived }
}
