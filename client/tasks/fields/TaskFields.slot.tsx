import { useRef } from 'react'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useRecord } from '#client/core/data/useRecord.ts'
import { useTaskDetail } from '#client/tasks/detail/taskDetail.ts'
import { TaskProperty } from '#client/tasks/detail/TaskProperty.tsx'
import { useTaskText } from '#client/tasks/detail/useTaskText.ts'
import { useText } from '#client/tasks/fields/copy.ts'
import CustomFieldRenderer, { type CustomFieldProps } from '#client/tasks/fields/CustomFieldRenderer.tsx'
import { fieldKindOf, TYPED_KINDS } from '#client/tasks/fields/fieldTypes.ts'
import { useTaskFields } from '#client/tasks/fields/useCustomFields.ts'
import { openCustomFieldManager, taskFields } from '#client/tasks/shared/openCustomFieldManager.ts'
import type { Slots } from '#client/ui/frame/Slot.tsx'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { type CustomField, fieldValueOf, withFieldValue } from '#common/fields/customFields.ts'
import { customFieldText } from '#common/fields/customFieldText.ts'

/** The custom fields of the open task, each changed where it stands. */
export default function TaskFields({ tools }: Slots['TaskFields']) {
  const { task } = useTaskDetail()
  const t = useText()
  const { canManageCustomFields } = useWorkspaceAccess()
  return (
    <>
      {useTaskFields(task).map(field => (
        <TaskField key={field.id} field={field} />
      ))}
      <div className="custom-field-add">
        <dt className="sr-only">{t('Custom fields')}</dt>
        <dd>
          {canManageCustomFields && <AddField />}
          {tools}
        </dd>
      </div>
    </>
  )
}

function AddField() {
  const t = useText()
  const { task } = useTaskDetail()
  return (
    <Button variant="ghost" size="sm" onClick={() => openCustomFieldManager({ ...taskFields(task), isAdding: true })}>
      <RiridaPlus size={14} />
      {t('Add field')}
    </Button>
  )
}

function TaskField({ field }: { field: CustomField }) {
  const { task, capabilities, saveTaskPatch } = useTaskDetail()
  /** The task as it was when the person began to type a number. */
  const begun = useRef<typeof task>(null)
  const kind = fieldKindOf(field.field_type)
  const origin = useFieldOrigin(field)
  // What only other parts of the product fill in shows as soon as they have.
  if (!kind && !customFieldText(field, fieldValueOf(task, field), 'en')) return
  const readOnly = !(kind === 'voting' ? capabilities.canComment : capabilities.canEditFieldValues)
  const Value = kind && TYPED_KINDS.has(kind) && !readOnly ? TypedField : CustomFieldRenderer
  function save(value: unknown) {
    const seen = begun.current ?? task
    // Of the other fields the person sees what they hold by now.
    const custom_fields_values = withFieldValue(task, field, fieldValueOf(seen, field))
    return saveTaskPatch(
      { custom_fields_values: withFieldValue(task, field, value) },
      { base: { ...seen, custom_fields_values } },
    )
  }
  return (
    <TaskProperty label={field.is_required ? `${field.name} *` : field.name} note={origin}>
      <Value
        field={field}
        value={fieldValueOf(task, field)}
        taskId={task.id}
        workspaceId={task.workspace_id}
        readOnly={readOnly}
        commitOnBlur
        onEditing={isEditing => (begun.current = isEditing ? task : null)}
        onChange={save}
      />
    </TaskProperty>
  )
}

/** From where a field comes that stands in other lists too. */
function useFieldOrigin({ location_type, location_id }: CustomField) {
  const t = useText()
  const { record: space } = useRecord('Space', location_type === 'space' ? location_id : null)
  return space?.name ?? (location_type === 'workspace' ? t('Workspace') : undefined)
}

/** What is typed here outlives a reload. */
const TypedField = (props: CustomFieldProps) => <CustomFieldRenderer {...props} typing={useTaskText(props.field)} />
