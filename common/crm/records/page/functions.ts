import { change, read } from '#common/core/functions.ts'
import type { Changed } from '#common/core/history.ts'
import type { Page } from '#common/core/search.ts'
import type { CrmRecordKind } from '#common/crm/records/records.ts'
import type { SearchResult } from '#common/search/results.ts'

export interface PeopleChange {
  record_id: string
  /** The revision that the person has seen. Without it, whatever others have changed meanwhile is written over. */
  revision?: string
}

/** Hands a record on. Whoever had it may not see it any more. */
export const assignRecord = change<
  (input: PeopleChange & { owner_email: string; team_id?: string | null }) => { record_id: string }
>({ cooldownMs: 0 })

/** Says which colleagues read or edit a record beside its owner and team. All others lose it. */
export const shareRecord = change<
  (input: PeopleChange & { reader_emails: string[]; editor_emails: string[] }) => { record_id: string }
>({ cooldownMs: 0 })

/** Something that has happened with a customer, or with one of the records around it. */
export interface CrmActivityEvent {
  id: string
  /** A note has a `body`. A change says what it was, and the first one from nothing to what stood there then. */
  kind: 'CREATED' | 'UPDATED' | 'NOTE_ADDED' | 'RESOURCE_LINKED' | 'RESOURCE_UNLINKED'
  created_date: string
  /** Who has done it, by e-mail. */
  created_by: string
  /** Missing if it is the customer itself. */
  record?: { id: string; kind: CrmRecordKind; title: string }
  body?: string
  /** The work that somebody has connected with it, or no longer. */
  resource?: SearchResult
  changed?: Changed<'CrmRecord'> & Changed<'CrmCustomer'>
}

/** What has become of a record, or of a customer with all its records that the person may read, the newest first. */
export const getCrmActivity =
  read<
    (input: {
      record_id?: string
      customer_id?: string
      after?: string | null
      limit?: number
    }) => Page<CrmActivityEvent>
  >()

/** The addresses of all who use the CRM: nobody else can be given something there. */
export const getCrmPeople = read<(input: object) => string[]>({ ttlMs: 60_000 })
