import { change, read } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { Language } from '#common/core/text/language.ts'
import type { ExampleSize } from '#common/crm/commercial/paper/exampleQuotation.ts'
import type { QuoteTemplateContent } from '#common/crm/commercial/paper/records.ts'
import type { SavedDefinition } from '#common/crm/configuration/definitions.ts'

/** To publish a version is to approve it. */
export const saveQuoteTemplate = change<(input: SavedDefinition<'CrmQuoteTemplate'>) => RecordOf<'CrmQuoteTemplate'>>()

export interface Previewed {
  template: QuoteTemplateContent
  language: Language
  example: ExampleSize
}

/** How a quotation looks with a template, also while somebody edits that. Nothing is stored. */
export const previewQuoteTemplate = read<(input: Previewed) => { html: string }>({ ttlMs: 60_000 })

/** Prints a version into the files of a task. */
export const createQuotePdf = change<
  (input: {
    record_id: string
    version: number
    template_id: string
    /** The version of the template that somebody has chosen. */
    template_version: number
    language: Language
    task_id: string
  }) => RecordOf<'CrmQuotePdf'>
>()
