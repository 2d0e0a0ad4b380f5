import { createBatches } from '#client/core/data/createBatches.ts'
import { createLiveAnswer } from '#client/core/data/createLiveAnswer.ts'
import { readOwnColumns } from '#client/crm/properties/data.ts'
import { FieldText } from '#client/crm/records/shared/fields/FieldText.tsx'
import type { CrmField } from '#common/crm/records/fields.ts'

const useValues = createBatches(ids => {
  const asked = new Set(ids)
  const live = createLiveAnswer(
    () => readOwnColumns({ record_ids: [...ids], __fresh: true }),
    ({ id, entity }) => (!!id && asked.has(id)) || entity === 'CrmProperty',
  )
  return { subscribe: live.subscribe, find: id => live.getSnapshot().answer?.[id] }
})

/** What a record holds in a field that the workspace has defined itself, in a list. */
export function OwnCell({ field, record_id }: { field: CrmField; record_id: string }) {
  const value = useValues(record_id)?.[field.name]
  return value === undefined ? null : (
    <span className="truncate">
      <FieldText field={field} value={value} />
    </span>
  )
}
