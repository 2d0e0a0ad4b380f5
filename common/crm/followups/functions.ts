import { change, read } from '#common/core/functions.ts'
import type { RecordOf, Records } from '#common/core/records.ts'
import type { RequestedRule } from '#common/crm/automations/functions.ts'

type Connection = Records['CrmEventConnection']

export interface EventConnectionInput extends Pick<
  Connection,
  'name' | 'active' | 'eventTypes' | 'recordKinds' | 'expiresAfterMinutes'
> {
  connection_id?: string
  /** The one that the person has changed. */
  version?: number
  /** Empty: as before. */
  url: string
  signingKey: string
  /** The person knows that it acts as them, and takes data out of the CRM. */
  confirmedRunAsMe: boolean
  confirmedExport: boolean
}

/** From then on it runs as whoever has saved it. */
export const saveEventConnection = change<(input: EventConnectionInput) => RecordOf<'CrmEventConnection'>>()

/** Only those switch one on as whom it runs. What waited when it was switched off is not sent later. */
export const activateEventConnection =
  change<(input: { connection_id: string; active: boolean }) => RecordOf<'CrmEventConnection'>>()
export const removeEventConnection = change<(input: { connection_id: string }) => { deleted: true }>()

/** How many rules and connections the workspace has, and can have. */
export const getRuleQuota = read<(input: object) => { used: number; limit: number }>({ ttlMs: 0 })

/** Those of which the caller may do every step with this ticket. */
export const listServiceMacros = read<(input: { record_id: string }) => { macros: RequestedRule[] }>()

/** Does its steps in the name of the caller. It is refused if they have changed since the person has read them. */
export const applyServiceMacro =
  change<(input: { record_id: string; macro_id: string; revision: string }) => { record_id: string }>()
