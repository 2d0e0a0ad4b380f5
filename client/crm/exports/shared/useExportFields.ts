import { useClosedFields } from '#client/crm/foundation/shared/useClosedFields.ts'
import { useOwnFields } from '#client/crm/records/shared/fields/useFields.ts'
import { useFieldWords } from '#client/crm/records/shared/fields/useFieldWords.ts'
import { exportFields, targetOfSource } from '#common/crm/exports/exportFields.ts'
import type { ExportSource } from '#common/crm/exports/records.ts'

/** What somebody can choose for the columns of a file. What belongs to another field comes with that. */
export function useExportFields(source: ExportSource) {
  const { titleOf } = useFieldWords()
  const own = useOwnFields(targetOfSource(source))
  const closed = useClosedFields() ?? {}
  return exportFields(source, { own, closed }).flatMap(field =>
    field.partOf ? [] : { id: field.name, name: titleOf(field) },
  )
}
