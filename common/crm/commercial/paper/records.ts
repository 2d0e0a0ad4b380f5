import type { Decimal } from '#common/core/decimals.ts'
import type { Language } from '#common/core/text/language.ts'
import type { VersionedDefinition, VersionOf } from '#common/crm/configuration/definitions.ts'
import type { RecordStatus } from '#common/crm/records/recordLabels.ts'

export const MOST_QUOTE_TEMPLATES = 100
export const MOST_BLOCKS = 12
export const MOST_PAGE_BREAKS = 3

export const PAPERS = ['A4', 'A5', 'Letter'] as const
export const BLOCK_TYPES = ['TEXT', 'SIGNATURE', 'PAGE_BREAK'] as const
/** What a text can show of the quotation. */
export const BINDINGS = ['NONE', 'TITLE', 'ISSUER', 'CUSTOMER', 'REFERENCE', 'TOTAL'] as const

export type QuoteTemplateBlock =
  | { type: 'PAGE_BREAK' }
  | { type: 'TEXT' | 'SIGNATURE'; text: string; textFa: string; binding: (typeof BINDINGS)[number] }

/** How the page of a quotation is laid out. */
export interface QuoteTemplateLayout {
  version: 1
  /** For goods, or for services. */
  variant: 'D01' | 'D02'
  paper: (typeof PAPERS)[number]
  orientation: 'portrait' | 'landscape'
  marginMm: number
  font: 'AUTO' | 'PERSIAN' | 'LATIN'
  fontSize: number
  items: 'TABLE' | 'CARDS'
  pageNumbers: boolean
  /** Below the terms, in this order. */
  blocks: QuoteTemplateBlock[]
}

export const defaultQuoteTemplateLayout: QuoteTemplateLayout = {
  version: 1,
  variant: 'D01',
  paper: 'A4',
  orientation: 'portrait',
  marginMm: 16,
  font: 'AUTO',
  fontSize: 12,
  items: 'TABLE',
  pageNumbers: true,
  blocks: [],
}

/** What the paper of a company looks like. */
export interface QuoteTemplateContent {
  labelFa: string
  footer: string
  footerFa: string
  /** Such as #174d73. */
  accent: string
  layout: QuoteTemplateLayout | null
  /** A picture of a task, which stays when that is deleted. Without one, it is that of the workspace. */
  logo: { task_id: string; id: string; file_name: string; file_url: string } | null
}

export const newQuoteTemplate: QuoteTemplateContent = {
  labelFa: '',
  footer: '',
  footerFa: '',
  accent: '#174d73',
  layout: null,
  logo: null,
}

declare module '#common/core/records.ts' {
  interface Records {
    /** Published is what somebody has approved. */
    CrmQuoteTemplate: VersionedDefinition & { current: QuoteTemplateContent | null }
    CrmQuoteTemplateVersion: VersionOf<QuoteTemplateContent>
    /** A quotation as a file of a task. Whoever may not open that knows nothing of it. */
    CrmQuotePdf: {
      task_id: string
      record_id: string
      /** Of the quotation. */
      version: number
      template_name: string
      template_version: number
      language: Language
      file_url: string
      file_name: string
      /** As they were then. */
      status: RecordStatus
      number?: string
      title: string
      total: Decimal
      currency: string
    }
  }
}
