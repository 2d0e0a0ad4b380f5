import { createCrmDialog } from '#client/crm/foundation/shared/createCrmDialog.tsx'
import type { Newcomer } from '#client/crm/records/shared/fields/CustomerField.tsx'
import type { RecordOf } from '#common/core/records.ts'
import type { EditedKind } from '#common/crm/records/records.ts'

export type RecordEditing = { onSaved?: (record: RecordOf<'CrmRecord'>) => void } & (
  | { record_id: string; kind?: undefined }
  /** A new one. What it may begin with is where somebody adds it, such as a stage of the board. */
  | {
      record_id?: undefined
      kind: EditedKind
      title?: string
      customer_id?: string
      stage_id?: string
      queue_id?: string
      /** Who has asked for it, if they are no customer yet. */
      newcomer?: Newcomer
    }
)

/** Adds a lead, a deal or a ticket, or changes one. */
export const openRecordEditor = createCrmDialog<RecordEditing>(
  () => import('#client/crm/records/editor/RecordEditor.tsx'),
)

/** Makes a deal of a lead, and goes there. */
export const openLeadConversion = createCrmDialog<{ record_id: string }>(
  () => import('#client/crm/records/editor/LeadConversion.tsx'),
)
