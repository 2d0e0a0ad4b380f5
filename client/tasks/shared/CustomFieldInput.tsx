import CustomFieldRenderer from '#client/tasks/fields/CustomFieldRenderer.tsx'
import { type FieldKind, fieldKindOf, TYPED_KINDS } from '#client/tasks/fields/fieldTypes.ts'
import type { CustomField } from '#common/fields/customFields.ts'

interface CustomFieldInputProps {
  field: CustomField
  /** What the value is for, where that is more than the name of the field. */
  label?: string
  value: unknown
  onChange: (value: unknown) => void
  /** Where `onChange` saves: it hears of a number only when the person leaves it. */
  commitOnBlur?: boolean
}

const kinds = new Set<FieldKind | undefined>([
  ...TYPED_KINDS,
  'number',
  'progress_manual',
  'date',
  'dropdown',
  'labels',
  'checkbox',
  'people',
  'rating',
  'tshirt_size',
])

/** Whether people can fill in such a field where there is no task. */
export const hasInputWithoutTask = (type: string) => kinds.has(fieldKindOf(type))

/** A value for a custom field where there is no task that holds it, such as in a rule. It tells of the value, and saves nothing. */
export const CustomFieldInput = ({ field, label = field.name, ...props }: CustomFieldInputProps) => (
  <CustomFieldRenderer {...props} field={{ ...field, name: label }} workspaceId={field.workspace_id} />
)
