import { change, read } from '#common/core/functions.ts'
import type { Language } from '#common/core/text/language.ts'
import type { ExportDefinition } from '#common/crm/exports/records.ts'

/** What a file would hold. */
export interface ExportPreview {
  rowCount: number
  /** False if there are too many customers to find out who belongs to a segment. */
  complete: boolean
  /** Stands for the rows, and for what the person may take out of them. */
  reviewHash: string
  /** When the newest row was added: who takes the file out goes by it as `until`, whatever comes in meanwhile. */
  newest?: string
}

export const previewExport = read<(input: ExportDefinition) => ExportPreview>()

/** Makes the file. `text` is given once only, and stored nowhere. */
export const downloadExport = change<
  (input: ExportDefinition & { reviewHash: string; language: Language; timeZone: string }) => {
    filename: string
    text: string
  }
>()
