import type { RecordOf } from '#common/core/records.ts'
import { sectionOfRecord } from '#common/crm/records/records.ts'

/** Where colleagues read a record, as notices lead to it. */
export const addressOfRecord = ({ id, kind }: Pick<RecordOf<'CrmRecord'>, 'id' | 'kind'>) =>
  `/CRM?section=${sectionOfRecord(kind)}&record=${id}`
