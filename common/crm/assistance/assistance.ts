import type { CrmRecordKind } from '#common/crm/records/records.ts'

export const ASSISTANCE_KINDS = ['SUMMARY', 'CLASSIFICATION', 'DRAFT', 'NEXT_ACTIONS'] as const
export type AssistanceKind = (typeof ASSISTANCE_KINDS)[number]

/** What of a record and its customer a model may read. */
export const ASSISTANCE_SOURCES = ['title', 'customer', 'status', 'description', 'notes'] as const
export type AssistanceSource = (typeof ASSISTANCE_SOURCES)[number]

/** A deal stands in a stage, and a quotation follows its versions: nobody gives them another status. */
export const isClassified = (kind: CrmRecordKind) => kind === 'LEAD' || kind === 'TICKET'
