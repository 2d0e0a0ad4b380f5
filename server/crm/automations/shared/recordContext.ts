import type { RecordOf } from '#common/core/records.ts'

/** What people see of an event about a record. */
export const recordContext = (record: RecordOf<'CrmRecord'>) => ({
  workspace_id: record.workspace_id,
  record_id: record.id,
  record_kind: record.kind,
  record_status: record.status,
  customer_id: record.customer_id,
  stage_id: record.stage_id,
  queue_id: record.queue_id,
  title: record.title,
  created_by: record.created_by,
})
