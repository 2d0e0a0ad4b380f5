import type { Day } from '#common/core/days.ts'
import type { Decimal } from '#common/core/decimals.ts'
import { change, read } from '#common/core/functions.ts'
import type { RecordOf, Records } from '#common/core/records.ts'
import type { WantedRecords } from '#common/crm/records/list/recordFilters.ts'

/** The records of one stage or status. */
export interface RecordGroup {
  /** The id of the stage, or the status. */
  value: string
  count: number
  /** What their amounts come to in each currency, first in that of most records of the whole list. */
  sums: { currency: string; sum: Decimal }[]
}

export interface RecordFigures {
  groups: RecordGroup[]
  /** How many there are if nobody asks whose they are and when they close, and of those the person's own and the overdue ones. */
  all: number
  mine: number
  overdue: number
}

/** Adds up the records that the person may read. */
export const countRecords = read<(input: WantedRecords & { today: Day }) => RecordFigures>()

/** In place of which of these quotations the customer has accepted another. */
export const readReplaced = read<(input: { record_id: string[] }) => string[]>()

/** Hands on up to fifty records. Each is checked by itself: some may be refused while the others get their new owner. */
export const assignRecords = change<
  (input: {
    rows: { id: string; revision?: string }[]
    owner_email: string
    team_id: string | null
  }) => RecordOf<'CrmBatch'>
>({ cooldownMs: 0 })

export const saveSavedView =
  change<(input: { view_id?: string; revision?: string } & Records['CrmSavedView']) => RecordOf<'CrmSavedView'>>()
export const deleteSavedView = change<(input: { view_id: string; revision?: string }) => { view_id: string }>()
