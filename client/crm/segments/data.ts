import { callable } from '#client/core/data/serverFunctions.ts'
import { asRequest } from '#client/core/requests/asRequest.ts'
import { createCrmDialog } from '#client/crm/foundation/shared/createCrmDialog.tsx'
import type { RecordOf } from '#common/core/records.ts'
import * as functions from '#common/crm/segments/functions.ts'

const calls = callable(functions)
export const { saveSegment } = calls

export const deleteSegment = asRequest('CRM_SEGMENT', calls.deleteSegment, ({ segment_id }) => ({
  subject: segment_id,
}))

/** Changes a segment, or makes a new one. */
export const openSegmentEditor = createCrmDialog<{
  existing?: RecordOf<'CrmSegment'>
  onSaved: (segment: RecordOf<'CrmSegment'>) => void
}>(() => import('#client/crm/segments/SegmentEditorDialog.tsx'))
