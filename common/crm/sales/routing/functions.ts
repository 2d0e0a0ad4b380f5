import { change, read } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { Page } from '#common/core/search.ts'
import type { SavedDefinition } from '#common/crm/configuration/definitions.ts'
import type { RouteMode, RouteResult } from '#common/crm/sales/routing/records.ts'

export const configureServiceRoute =
  change<(input: SavedDefinition<'CrmServiceRoute'>) => RecordOf<'CrmServiceRoute'>>()

/** Who could get a ticket at one time, and who of them was to get it. */
export interface Routing {
  id: string
  created_date: string
  /** What the configuration is called. */
  name: string
  labelFa: string
  version: number
  /** It still holds, until then at most. */
  isCurrent: boolean
  expires_at: string
  result: RouteResult
}

/** The newest first. `now` is the time by the clock of the server. */
export const listRoutings =
  read<(input: { record_id: string; after?: string | null }) => Page<Routing> & { now: string }>()

export const evaluateRouting =
  change<
    (input: { record_id: string; definition_id: string; version: number; mode: RouteMode }) => { evaluation_id: string }
  >()

/** Gives the ticket to whom an evaluation recommends, if they can still have it. */
export const applyRouting =
  change<(input: { record_id: string; revision?: string; evaluation_id: string }) => { record_id: string }>()
