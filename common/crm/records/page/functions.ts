import { change, read } from '#common/core/functions.ts'
import type { Page } from '#common/core/search.ts'
import type { CrmActivityEvent } from '#common/crm/records/timeline.ts'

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
