import { change, read } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { Language } from '#common/core/text/language.ts'
import type { CustomerFields, DuplicateCandidate } from '#common/crm/customers/functions.ts'
import type { DuplicateReview } from '#common/crm/customers/records.ts'
import type { FormAcquisition } from '#common/crm/intake/records.ts'
import type { RecordPriority } from '#common/crm/records/recordLabels.ts'
import type { CrmRecordKind } from '#common/crm/records/records.ts'

/** What is known of a response, for whoever may read it. */
export interface FormIntake {
  /** Counts how often its content has changed. */
  revision: number
  formTitle: string
  /** What the answers most likely say of its sender. */
  name: string
  phone: string
  email: string
  /** All else, for those who come to look after it and may not read the form. */
  answers: string
  /** Who has this number or address already. */
  known: DuplicateCandidate[]
  /** What it belongs to, if somebody has seen to that. Its record is missing for those who may not open it. */
  connected?: { record?: { id: string; kind: CrmRecordKind; title: string } }
}

export const readFormIntake = read<(input: { response_id: string; language: Language }) => FormIntake>({
  staleIfError: false,
})

/**
 * Connects a response with its customer and what they want, once. A new customer, a new record and the connection are stored together, or not
 * at all.
 */
export const connectFormResponse = change<
  (input: {
    response_id: string
    /** As somebody has read it. */
    revision: number
    /** Whose it is, or who they are. */
    customer_id?: string
    customer?: Pick<CustomerFields, 'kind' | 'name' | 'contact_points'>
    duplicate_review?: DuplicateReview
    /** What it is about, or what becomes of it. */
    record_id?: string
    record?: {
      kind: 'LEAD' | 'DEAL' | 'TICKET'
      title: string
      stage_id?: string
      queue_id?: string
      priority?: RecordPriority
      /** The team whose members edit it too. */
      team_id?: string | null
    }
    acquisition?: FormAcquisition
    /** For all who see the record: few of them may read the response. */
    note?: string
  }) => RecordOf<'CrmRecord'>
>()
