import { trimDecimal } from '#common/core/decimals.ts'
import { toLatinDigits } from '#common/core/text/numbers.ts'
import { foldLetters, toSmallLetters } from '#common/core/words.ts'
import type { Definition } from '#common/crm/configuration/definitions.ts'
import type { TypedContact } from '#common/crm/customers/functions.ts'
import type { CrmCustomerKind, DuplicateReview } from '#common/crm/customers/records.ts'
import type { RelationshipRole } from '#common/crm/customers/relationships.ts'
import type { ImportProblem } from '#common/crm/imports/importProblems.ts'
import type { SourceFormatId } from '#common/crm/imports/sourceFormats.ts'
import type { SourceIssue } from '#common/crm/imports/sourceIssues.ts'
import type { TypedFields } from '#common/crm/records/functions.ts'

export const IMPORT_STATUSES = ['READING', 'OPEN', 'FAILED', 'CANCELLED'] as const

/** What a row of a file can bring. */
export const IMPORT_ROW_KINDS = ['CUSTOMER', 'HISTORY', 'RELATIONSHIP', 'PRODUCT'] as const
export type ImportRowKind = (typeof IMPORT_ROW_KINDS)[number]

/** In the order in which people go through them. */
export const IMPORT_ROW_STATES = ['ERROR', 'DUPLICATE', 'READY', 'DECIDED'] as const
export type ImportRowState = (typeof IMPORT_ROW_STATES)[number]

export const IMPORT_DECISIONS = ['CREATE', 'LINK', 'UPDATE', 'HISTORY', 'RELATE', 'SKIP'] as const
export type ImportDecision = (typeof IMPORT_DECISIONS)[number]

export interface ImportedDeal extends Omit<Partial<TypedFields<'DEAL'>>, 'customer_id'> {
  title: string
  stage_id: string
  /** What the workspace has defined itself, by the names of these fields. */
  own?: Record<string, unknown>
}

/** A customer as a file has them, or as somebody has corrected that. */
export interface ImportedCustomer {
  kind: CrmCustomerKind
  name: string
  contact_points: TypedContact[]
  /** What the workspace has defined itself, by the names of these fields. */
  own?: Record<string, unknown>
  /** A deal that comes along, if all that the file says of it can be read. Null: somebody has left it out. */
  deal?: ImportedDeal | null
  /** Properties of the file that nobody wanted, by their names there. */
  left_out?: string[]
}

/** Something that has happened with a customer elsewhere. */
export interface ImportedEvent {
  customer_external_id: string
  /** An instant. */
  occurred_at: string
  event_type: string
  summary: string
  details?: string
}

/** How one customer of the source stands to another, by their ids there. */
export interface ImportedRelationship {
  role: RelationshipRole
  from_external_id: string
  to_external_id: string
}

export interface ImportedProduct {
  name: string
  /** As `saveProduct` takes them. */
  fields: Record<string, unknown>
  own?: Record<string, unknown>
}

/** What people put right of a product. What is missing stays as the file has it. */
export interface CorrectedProduct {
  name: string
  code?: string
  unitPrice?: string
  currency?: string
  unit?: string
}

/** What a row says, by its kind. */
export interface ImportInput {
  customer?: ImportedCustomer
  event?: ImportedEvent
  relationship?: ImportedRelationship
  product?: ImportedProduct
  /** The deal of this row as our own files name it. It can be one of another workspace. */
  deal_id?: string
  /** Cells that say nothing here, by their columns. */
  unread?: Record<string, string>
}

/** Why a row could be something that is there already. */
export interface ImportLikeness {
  /** It has the same id in the same source, the same number, address or name, or the same as an earlier row of the file. `DEAL`: who
   * it is, is known, and they have a deal of this title with other details. */
  by: 'SOURCE' | 'CONTACT' | 'NAME' | 'CODE' | 'ROW' | 'DEAL'
  id?: string
  name?: string
  row?: number
}

declare module '#common/core/records.ts' {
  interface Records {
    /** A file from which customers, their past or products come in. Its rows wait in it until somebody decides. */
    CrmImport: {
      name: string
      format: SourceFormatId
      /** Where the ids of the file come from: each is there once in its source. */
      source: string
      file_name: string
      /** Missing once all its rows are here. */
      file_url?: string | null
      /** The worksheet of a workbook. */
      sheet?: string
      /** The heads of its columns, by which a file of the same program is known again. */
      headers?: string[]
      /** What each column is, in their order. Empty: it is left out. */
      columns: string[]
      /** What holds for all rows. */
      constants: ImportConstants
      /** See `CrmImportMapping`. */
      mapping_id?: string
      /** It brings deals, or properties that only owners see: only its own people read what stands in it. */
      is_closed?: boolean
      status: (typeof IMPORT_STATUSES)[number]
      total: number
      /** Why it has stopped. */
      problem?: { issue: SourceIssue; about?: string } | null
      /** Rows that are being accepted together: so many are done, of so many. */
      accepting?: { done: number; total: number; refused: number } | null
      // How many rows are in each state.
      error_count?: number
      duplicate_count?: number
      ready_count?: number
      decided_count?: number
    }
    CrmImportRow: {
      import_id: string
      kind: ImportRowKind
      /** Counted from 1 in the file, its head included. */
      line: number
      external_id: string
      /** What lists call it. Missing once what it was about is erased, as is all else that it says. */
      title?: string | null
      input?: ImportInput | null
      state: ImportRowState
      /** Why it can not be taken as it is. */
      problem?: ImportProblem | null
      likeness?: ImportLikeness | null
      /** By these it is found again: numbers and addresses, and the ids of customers. */
      keys: string[]
      decision?: ImportDecision | null
      decided_by?: string | null
      /** An instant. */
      decided_at?: string | null
      /** Why it was decided so. */
      evidence?: string | null
      /** What somebody has corrected, and why. */
      corrected?: ImportedCustomer | null
      corrected_product?: CorrectedProduct | null
      correction_evidence?: string | null
      duplicate_review?: DuplicateReview | null
      /** The customer, product or relationship that has come of it. */
      result_id?: string | null
      /** The properties and the deal of this row, as far as they could be read, were added to the customer by then. */
      is_filled?: boolean
    }
    /**
     * By what another system knows something of ours. Imports know it again by this, also when it is archived, combined or erased: so it
     * stays for good.
     */
    CrmLinkedSource: {
      customer_id?: string
      product_id?: string
      relationship_id?: string
      /** As somebody has written it first. */
      source: string
      external_id: string
      /** The id says who it is, as an address does: it goes when they are erased. */
      is_telling?: boolean
      /** See `sourceKey`. */
      key: string
    }
    /** What another system calls the properties of customers and the stages of deals, so that nobody has to say it for each file. */
    CrmImportMapping: Definition & {
      fields: { theirs: string; name: string }[]
      stages: { theirs: string; stage_id: string }[]
    }
    /** Something that has happened with a customer elsewhere, at the time of its `created_date`. */
    CrmSourceEvent: {
      customer_id: string
      source: string
      external_id: string
      key: string
      event_type: string
      summary: string
      /** Only for those who may import. */
      details?: string
    }
  }
}

export interface ImportConstants {
  /** What all customers of the file are, if no column says it. */
  kind?: CrmCustomerKind
  /** Where phone numbers are that are written as people do at home: two letters. */
  country?: string
  /** Of all prices, if no column says it: also tomans. */
  currency?: string
  unit?: string
  /** By which of its columns a row is known again, if none holds ids alone. */
  id_from?: string
  /** 1.000 is a thousand, where nothing else in its column tells. */
  has_decimal_commas?: boolean
  /** 5/4 is in April, where nothing else in its column tells. */
  is_day_first?: boolean
}

/** No id, name, number or address is longer, and the database finds nothing by long texts. */
export const MOST_LETTERS = 200

/** So many rows of a workspace can wait for a decision. */
export const MOST_WAITING_ROWS = 200_000

/**
 * The same for the same thing of the same source, however somebody writes the name of that, and in whichever digits. Customers, events, relationships and products
 * are counted on their own.
 */
export const sourceKey = (kind: ImportRowKind, source: string, external_id: string) =>
  `${kind} ${toSmallLetters(source.replaceAll(/\s+/g, ''))} ${toLatinDigits(external_id.trim())}`

/** The kind and the source that a `sourceKey` begins with. */
export const sourceOf = (key = '') => key.split(' ', 2).join(' ')

interface SaidDeal {
  title: string
  amount?: string | null
  currency?: string | null
  expected_close?: string | null
}
/** The same for the same deal of a customer, also once it has moved on to another stage. */
export function dealKey({ title, amount, currency, expected_close }: SaidDeal) {
  const worth = trimDecimal(amount || '0')
  return [nameKey(title), worth, worth !== '0' && currency, expected_close].filter(Boolean).join(' ')
}

/** Nobody minds capitals and blanks in the name of a customer, a deal or its stage. */
export const nameKey = (name: string) => foldLetters(name).trim()

declare module '#common/crm/records/timeline.ts' {
  interface CrmActivities {
    /** Another system has kept this of the customer. */
    SOURCE_EVENT: { source: string; event_type: string; summary: string; details?: string }
  }
}
