import { once } from 'node:events'
import { createWriteStream } from 'node:fs'
import { readFile } from 'node:fs/promises'
import { finished } from 'node:stream/promises'
import type { Language } from '#common/core/text/language.ts'
import { checkDeclared, readSource } from '#common/crm/imports/readSource.ts'
import { checkColumns } from '#common/crm/imports/sourceColumns.ts'
import { formatOf } from '#common/crm/imports/sourceFormats.ts'
import { SourceError } from '#common/crm/imports/sourceIssues.ts'
import { inWorker } from '#server/core/jobs/inWorker.ts'
import { fileUnread } from '#server/crm/imports/errors.ts'
import { type ImportPlan, planRows } from '#server/crm/imports/planRows.ts'

interface ImportFile {
  path: string
  /** What its owner calls it: that says how it is read. */
  name: string
  language: Language
  sheet?: string
  plan: ImportPlan
  /** Where its rows are written, one on each line. */
  rows: string
}

/** Reads a file that somebody has sent. The browser has looked at it before, and is not believed. */
export const readCrmImport = inWorker(
  'readCrmImport',
  async ({ path, name, language, sheet, plan, rows: to }: ImportFile) => {
    try {
      const table = readSource({ name, bytes: await readFile(path), language, sheet })
      const format = formatOf(plan.format)
      checkDeclared(table, format)
      const { issues } = format.header
        ? { issues: [] }
        : checkColumns(table, plan.columns, plan.known, plan.constants.id_from)
      if (!table.rows.length || issues.length) throw new SourceError('sheet')
      const output = createWriteStream(to)
      for (const row of planRows(table, plan))
        if (!output.write(`${JSON.stringify(row)}\n`)) await once(output, 'drain')
      await finished(output.end())
      return table.rows.length
    } catch (error) {
      throw error instanceof SourceError
        ? fileUnread(error.message).with({ issue: error.issue, about: String(error.about) })
        : error
    }
  },
  { seconds: 120, megabytes: 1500 },
)
