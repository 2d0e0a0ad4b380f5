import { useMemo } from 'react'
import { fieldKindOf } from '#client/tasks/fields/fieldTypes.ts'
import { useCustomFields } from '#client/tasks/fields/useCustomFields.ts'
import type { CustomField, CustomFieldContext } from '#common/fields/customFields.ts'
import { TASK_VIEW_FIELDS, type TaskViewField } from '#common/tasks/viewPreferences.ts'

export const columnOf = ({ id, name, field_type }: CustomField): TaskViewField => ({
  id: `custom:${id}`,
  en: name,
  fa: name,
  tr: name,
  fieldType: field_type,
})

/** All columns that tasks can have at a place: those of every list, and one for each of the place's custom fields. */
export function useTaskViewFields(place: CustomFieldContext) {
  const { fields: customFields } = useCustomFields(place)
  return useMemo(() => {
    const usable = customFields.filter(field => fieldKindOf(field.field_type))
    return { catalogue: [...TASK_VIEW_FIELDS, ...usable.map(columnOf)], customFields: usable }
  }, [customFields])
}
