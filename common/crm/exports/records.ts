import type { Words } from '#common/core/text/words.ts'
import type { CustomerFilters } from '#common/crm/customers/searchForCustomers.ts'
import type { ProductFilters } from '#common/crm/products/functions.ts'
import { CRM_RECORD_KINDS } from '#common/crm/records/records.ts'

/** What a file can hold. */
export const EXPORT_SOURCES = ['CUSTOMERS', ...CRM_RECORD_KINDS, 'PRODUCTS'] as const
export type ExportSource = (typeof EXPORT_SOURCES)[number]

export const exportSourceNames: Readonly<Record<ExportSource, Words>> = {
  CUSTOMERS: ['Customers', 'مشتریان', 'Müşteriler'],
  LEAD: ['Leads', 'سرنخ‌ها', 'Adaylar'],
  DEAL: ['Deals', 'فرصت‌های فروش', 'Fırsatlar'],
  TICKET: ['Tickets', 'درخواست‌های پشتیبانی', 'Destek talepleri'],
  QUOTE: ['Quotations', 'پیش‌فاکتورها', 'Teklifler'],
  PRODUCTS: ['Products', 'محصولات', 'Ürünler'],
}

/** Which of them, and what of each. */
export interface ExportDefinition {
  source: ExportSource
  /** Only the customers of this segment. */
  segment_id?: string | null
  /** Only the customers that fit. */
  customers?: CustomerFilters
  /** Only the records that this saved view shows. */
  view_id?: string | null
  /** Only the products that fit. */
  products?: ProductFilters & { marks?: { texts: string[]; isNot?: boolean }[] }
  /** Products as another workspace imports them again, instead of a table for people. */
  isSnapshot?: boolean
  /** The names of the fields. Without them, all that the person may take out. */
  columns?: string[] | null
  /** Only what was there by then: an instant. */
  until?: string
}

/** So many fields of its own can a workspace hand on with its products. */
export const MOST_SNAPSHOT_FIELDS = 32

/** So many rows go straight to the browser. Report jobs make longer files. */
export const MOST_EXPORTED = 10_000

declare module '#common/core/records.ts' {
  interface Records {
    /** Says that somebody got a file with data of the CRM, for those who configure that. What the file held is kept nowhere. */
    CrmExport: {
      source: ExportSource
      /** The segment or the saved view, as it was called then. */
      name?: string | null
      row_count: number
      /** Who got it, by whose rights it was made. */
      recipient_email: string
      /** The report job that has made it. */
      job_id?: string | null
    }
  }
}
