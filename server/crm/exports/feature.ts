import { z } from 'zod'
import type { InputOf } from '#common/core/functions.ts'
import { BYTE_ORDER_MARK, toCsvText } from '#common/core/toCsvText.ts'
import * as functions from '#common/crm/exports/functions.ts'
import { EXPORT_SOURCES, type ExportDefinition, MOST_EXPORTED } from '#common/crm/exports/records.ts'
import { feature } from '#server/core/feature.ts'
import { hashOfReview } from '#server/core/hashOfReview.ts'
import { email, id, timeZone } from '#server/core/inputs.ts'
import { fewOfEach } from '#server/core/jobs/fewAtOnce.ts'
import { exportChanged, exportIncomplete, exportTooLong } from '#server/crm/exports/errors.ts'
import { openSnapshotRows } from '#server/crm/exports/openSnapshotRows.ts'
import { exportInput } from '#server/crm/exports/shared/exportInput.ts'
import { type Export, openExport, openRows, ROWS_AT_ONCE } from '#server/crm/exports/shared/openExport.ts'
import { exportsFromCrm } from '#server/crm/foundation/shared/access/movesData.ts'

/** Each looks at all rows: nobody keeps others waiting with many at once. */
const inLine = fewOfEach(3, 1)

const hashOf = (definition: ExportDefinition, { ids, allowed }: Export) =>
  ids.length > MOST_EXPORTED ? '' : hashOfReview([definition.source, ids, allowed])

/** Files that people take out of the CRM. */
export default feature(functions, f => {
  f.record('CrmExport', {
    fields: {
      source: z.enum(EXPORT_SOURCES),
      name: z.string().max(200).nullish(),
      row_count: z.int().min(0),
      recipient_email: email,
      job_id: id.nullish(),
    },
    parent: 'Workspace',
    read: 'MANAGE',
    write: 'SYSTEM',
    permissions: { read: 'crm.access' },
  })

  f.function('previewExport', { input: exportInput, access: exportsFromCrm }, (definition, c) =>
    inLine(c.caller.account, async () => {
      const found = await openExport(definition, c)
      const { ids, isComplete, newest } = found
      return { rowCount: ids.length, complete: isComplete, reviewHash: hashOf(definition, found), newest }
    }),
  )
  f.function(
    'downloadExport',
    {
      input: {
        ...exportInput,
        reviewHash: z.string().max(100),
        language: z.enum(['en', 'fa', 'tr']),
        timeZone,
      },
      access: exportsFromCrm,
      once: 'CRM_EXPORT',
      secrets: ['text'],
    },
    async ({ reviewHash, language, timeZone, ...definition }: InputOf<typeof functions.downloadExport>, c) => {
      const found = await openExport(definition, c)
      const { ids, fields, name, isComplete } = found
      if (!isComplete) throw exportIncomplete()
      if (ids.length > MOST_EXPORTED) throw exportTooLong(MOST_EXPORTED)
      if (hashOf(definition, found) !== reviewHash) throw exportChanged()
      const { head, readRows } = definition.isSnapshot
        ? await openSnapshotRows(fields, c)
        : await openRows(definition, fields, { language, timeZone }, c)
      const parts = [toCsvText([head])]
      for (let at = 0; at < ids.length; at += ROWS_AT_ONCE)
        parts.push(toCsvText(await readRows(ids.slice(at, at + ROWS_AT_ONCE))))
      await c.asSystem.create('CrmExport', {
        source: definition.source,
        name,
        row_count: ids.length,
        recipient_email: c.caller.email,
      })
      return { filename: fileNameOf(name ?? definition.source), text: BYTE_ORDER_MARK + parts.join('\r\n') }
    },
  )
})

const fileNameOf = (name: string) => `${name.toLowerCase()}-${new Date().toISOString().slice(0, 10)}.csv`
