import { useMemo } from 'react'
import { fieldKindOf } from '#client/tasks/fields/fieldTypes.ts'
import { useListFields } from '#client/tasks/fields/useCustomFields.ts'
import type { RecordOf } from '#common/core/records.ts'
import { TASK_VIEW_FIELDS, type TaskViewField } from '#common/tasks/viewPreferences.ts'

/** All columns that a list can have: those of every list, and one for each of its custom fields. */
export function useTaskViewFields(list: RecordOf<'List'>) {
  const customFields = useListFields(list)
  return useMemo(() => {
    const usable = customFields.filter(field => fieldKindOf(field.field_type))
    const own = usable.map(({ id, name, field_type }): TaskViewField => ({
      id: `custom:${id}`,
      en: name,
      fa: name,
      tr: name,
      fieldType: field_type,
    }))
    return { catalogue: [...TASK_VIEW_FIELDS, ...own], customFields: usable }
  }, [customFields])
}
