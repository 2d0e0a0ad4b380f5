import { useLayoutEffect, useRef } from 'react'
import { useTaskDetail } from '#client/tasks/detail/taskDetail.ts'
import { TaskProperty } from '#client/tasks/detail/TaskProperty.tsx'
import { useTaskText } from '#client/tasks/detail/useTaskText.ts'
import CustomFieldRenderer, { type CustomFieldProps } from '#client/tasks/fields/CustomFieldRenderer.tsx'
import { fieldKindOf, TYPED_KINDS } from '#client/tasks/fields/fieldTypes.ts'
import { useTaskFields } from '#client/tasks/fields/useCustomFields.ts'
import { type CustomField, fieldValueOf, withFieldValue } from '#common/fields/customFields.ts'

/** The custom fields of the open task, each changed where it stands. */
export default function TaskFields() {
  const { task } = useTaskDetail()
  return useTaskFields(task).map(field => <TaskField key={field.id} field={field} />)
}

function TaskField({ field }: { field: CustomField }) {
  const { task, capabilities, saveTaskPatch } = useTaskDetail()
  // A file may arrive long after somebody chose it: then it is added to what the task holds by then.
  const latest = useRef(task)
  useLayoutEffect(() => {
    latest.current = task
  })
  const kind = fieldKindOf(field.field_type)
  if (!kind) return
  const readOnly = !capabilities.canEditFieldValues
  const Value = TYPED_KINDS.has(kind) && !readOnly ? TypedField : CustomFieldRenderer
  function save(value: unknown) {
    const seen = { ...latest.current }
    return saveTaskPatch({ custom_fields_values: withFieldValue(seen, field, value) }, { base: seen })
  }
  return (
    <TaskProperty label={field.name}>
      <Value
        field={field}
        value={fieldValueOf(task, field)}
        taskId={task.id}
        workspaceId={task.workspace_id}
        readOnly={readOnly}
        commitOnBlur
        onChange={save}
      />
    </TaskProperty>
  )
}

/** What is typed here outlives a reload. */
const TypedField = (props: CustomFieldProps) => <CustomFieldRenderer {...props} typing={useTaskText(props.field)} />
