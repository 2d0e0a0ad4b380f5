import type { Language } from '#common/core/text/language.ts'
import { readSource, type SourceTable } from '#common/crm/imports/readSource.ts'
import { findDistinctColumns } from '#common/crm/imports/sourceColumns.ts'
import { SourceError, type SourceIssue } from '#common/crm/imports/sourceIssues.ts'

export interface AskedFile {
  file: File
  language: Language
  sheet?: string
}

/** What people see of a file before it goes anywhere: its head, and its first rows. */
export interface FilePreview extends Omit<SourceTable, 'rows' | 'lines' | 'kinds'> {
  /** `kinds`: which of the cells are no texts, in a workbook. */
  samples: { line: number; cells: string[]; kinds?: SourceTable['kinds'][number] }[]
  total: number
  /** See `findDistinctColumns`. */
  distinct: number[]
}
export type ReadFile = { preview: FilePreview } | { issue: SourceIssue; about: string | number }

const SHOWN = 3
/** Whoever has more of these has to change the whole column anyway. */
const MOST_ODD = 10_000

globalThis.addEventListener('message', async ({ data: { file, language, sheet } }: MessageEvent<AskedFile>) => {
  const answer = (answer: ReadFile) => globalThis.postMessage(answer)
  try {
    const bytes = new Uint8Array(await file.arrayBuffer())
    const { rows, lines, kinds, ...table } = readSource({ name: file.name, bytes, language, sheet })
    const distinct = findDistinctColumns({ headers: table.headers, rows })
    const samples = rows.slice(0, SHOWN).map((cells, at) => ({ line: lines[at]!, cells, kinds: kinds[at] }))
    answer({ preview: { ...table, odd: table.odd.slice(0, MOST_ODD), samples, distinct, total: rows.length } })
  } catch (error) {
    answer(error instanceof SourceError ? { issue: error.issue, about: error.about } : { issue: 'damaged', about: '' })
  }
})
