import { change, read } from '#common/core/functions.ts'
import type { Page } from '#common/core/search.ts'
import type { LinkedKind } from '#common/crm/links/records.ts'
import type { CrmRecordKind } from '#common/crm/records/records.ts'
import type { SearchResult } from '#common/search/results.ts'

export interface ConnectedResource extends SearchResult {
  /** Its content has changed since somebody has connected it. */
  isChanged?: boolean
}

/** All work that is connected to a record, the newest connection first, as far as the caller may open it. */
export const recordResources = read<(input: { record_id: string }) => ConnectedResource[]>()

/** Whether there is a task already that is to win back the customer for this (`NewWork`), and which, if the caller may open it. */
export const recoveryTask =
  read<(input: { record_id: string; recovers: string }) => { isBegun: boolean; task?: SearchResult }>()

/** What the caller could connect to it, the newest first: everything, or what has these words. */
export const resourceChoices =
  read<
    (input: {
      record_id: string
      source_entity: LinkedKind
      text?: string
      after?: string | null
    }) => Page<SearchResult>
  >()

/** Connects it, or takes the connection away. Both ends stay as they are. */
export const linkResource = change<
  (input: { record_id: string; source_entity: LinkedKind; source_id: string; linked: boolean }) => { linked: boolean }
>({ cooldownMs: 0 })

/** A lead, deal, ticket or quotation to which some work belongs. */
export interface LinkedRecord {
  id: string
  kind: CrmRecordKind
  title: string
  archived_at?: string | null
  customer_name: string
}

/** The other way round: the records to which this work belongs, as far as the caller may open them. */
export const resourceRecords =
  read<(input: { source_entity: LinkedKind; source_id: string; after?: string | null }) => Page<LinkedRecord>>()
