import { TaskProperty } from '#client/tasks/detail/TaskProperty.tsx'
import CustomFieldRenderer from '#client/tasks/fields/CustomFieldRenderer.tsx'
import { fieldKindOf, LATER_KINDS } from '#client/tasks/fields/fieldTypes.ts'
import { requiredFields } from '#client/tasks/fields/missingFields.ts'
import { useCustomFields } from '#client/tasks/fields/useCustomFields.ts'
import type { CustomFieldContext } from '#common/fields/customFields.ts'
import { defaultCustomFieldValues } from '#common/fields/fieldValues.ts'

interface CustomFieldInputsProps {
  /** The id that the task will have. */
  newTaskId: string
  /** Where the task is to lie. */
  place: CustomFieldContext
  /** By the ids of the fields, or by their keys where a template has given them. */
  values: Readonly<Record<string, unknown>>
  /** Only those that a task must have. */
  isRequired?: boolean
  /** Hears of each letter. */
  onChange: (fieldId: string, value: unknown) => void
}

/**
 * The custom fields of a task that is not there yet, among its other `task-properties`. What was filled in for other places
 * stays in `values`, unseen.
 */
export function CustomFieldInputs({ newTaskId, place, values, isRequired, onChange }: CustomFieldInputsProps) {
  const { fields } = useCustomFields(place)
  const shown = defaultCustomFieldValues(fields, values)
  const usable = isRequired
    ? requiredFields(fields)
    : fields.filter(field => !LATER_KINDS.has(fieldKindOf(field.field_type)))
  return usable.map(field => (
    <TaskProperty key={field.id} label={field.is_required ? `${field.name} *` : field.name}>
      <CustomFieldRenderer
        field={field}
        value={shown[field.id]}
        newTaskId={newTaskId}
        workspaceId={place.workspaceId}
        onChange={value => onChange(field.id, value)}
      />
    </TaskProperty>
  ))
}
