import '#client/tasks/fields/CustomFieldManager.css'
import { DragDropContext, type DropResult } from '@hello-pangea/dnd'
import { useState } from 'react'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { entities } from '#client/core/data/entities.ts'
import { useText } from '#client/tasks/fields/copy.ts'
import { type FieldDraft, FieldForm } from '#client/tasks/fields/FieldForm.tsx'
import { FieldRow } from '#client/tasks/fields/FieldRow.tsx'
import { Inheritance } from '#client/tasks/fields/Inheritance.tsx'
import { useAllCustomFields, useCustomFields } from '#client/tasks/fields/useCustomFields.ts'
import type { ManagedPlace } from '#client/tasks/shared/openCustomFieldManager.ts'
import { DestinationPicker } from '#client/ui/destination/DestinationPicker.tsx'
import type { DestinationChoice } from '#client/ui/destination/destinations.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { useRemovalConfirmation } from '#client/ui/feedback/useRemovalConfirmation.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Skeleton } from '#client/ui/kit/Skeleton.tsx'
import { ZoomAwareDroppable } from '#client/ui/viewport/ZoomAwareDragAndDrop.tsx'
import { type CustomField, isInheritedListField, newFieldKey, sortCustomFields } from '#common/fields/customFields.ts'
import {
  customFieldCopyPayload,
  customFieldLocationPayload,
  customFieldScopeError,
  isFieldPlaced,
} from '#common/fields/fieldPlacement.ts'
import type { CustomFieldScope } from '#common/fields/records.ts'

/** From the narrowest to the widest. */
const scopes: readonly CustomFieldScope[] = ['personal', 'list', 'space', 'workspace', 'task']

/** The custom fields of a place, to add, change, order, copy and delete them. */
export default function CustomFieldManager({ place }: { place: ManagedPlace }) {
  const t = useText()
  const { canManageCustomFields: mayManage, canDeleteCustomFields: mayDelete } = useWorkspaceAccess()
  const { confirmRemoval } = useRemovalConfirmation()
  const { records: all, isLoading } = useAllCustomFields(place.workspaceId)
  const { fields: visible, inheritedListIds } = useCustomFields(place)
  const isWholeWorkspace = !place.spaceId && !place.listId && !place.taskId && !place.personalOwnerEmail
  const fields = isWholeWorkspace ? sortCustomFields(all) : visible
  /** The field whose form is open: its id, or "new". */
  const [edited, setEdited] = useState(place.isAdding ? 'new' : '')
  const [copied, setCopied] = useState<CustomField | null>(null)
  const close = () => setEdited('')

  /** Where a field can show, also one that has come here from elsewhere. */
  const placeOf = (field?: CustomField) => ({
    ...place,
    spaceId: field?.space_id ?? place.spaceId,
    listId: field?.list_id ?? place.listId,
    taskId: field?.task_id ?? place.taskId,
  })
  const scopesFor = (field?: CustomField) => scopes.filter(scope => !customFieldScopeError(scope, placeOf(field)))

  async function save({ scope, ...draft }: FieldDraft, field?: CustomField) {
    const record = { ...draft, ...customFieldLocationPayload(scope, placeOf(field)) }
    const isSaved = await attempt(
      () =>
        field
          ? entities.CustomField.update(field.id, record)
          : entities.CustomField.create({ ...record, key: newFieldKey(record.name, all), order: fields.length }),
      { failed: t('The field was not saved') },
    )
    if (isSaved) close()
    return isSaved
  }

  async function remove(field: CustomField) {
    const isSure = await confirmRemoval(
      field.name,
      t('Tasks keep what they hold in it, but nobody sees that any more.'),
    )
    if (isSure) await attempt(() => entities.CustomField.delete(field.id), { failed: t('The field was not deleted') })
  }

  function move({ source, destination }: DropResult) {
    if (!destination || destination.index === source.index) return
    const next = fields.toSpliced(source.index, 1).toSpliced(destination.index, 0, fields[source.index]!)
    const changed = next.flatMap((field, order) =>
      field.order === order || isInheritedListField(field, { ...place, inheritedListIds }) ? [] : [{ ...field, order }],
    )
    void attempt(() => Promise.all(changed.map(({ id, order }) => entities.CustomField.update(id, { order }))), {
      failed: t('The order was not saved'),
    })
  }

  async function copyTo(field: CustomField, { spaceId, listId, list }: DestinationChoice) {
    const copy = customFieldCopyPayload(field, 'list', { ...place, spaceId, listId }, all.length)
    if (isFieldPlaced(all, copy)) return void toast({ title: t('This list has the field already') })
    await entities.CustomField.create(copy)
    toast({ title: t('Field copied to {0}', list?.name ?? '') })
  }

  if (isLoading && !all.length) return <Skeleton className="h-[120px]" />
  return (
    <div className="field-manager">
      {!fields.length && edited !== 'new' && (
        <p className="field-manager-note">
          {t('Add what your tasks need beside dates and people, such as a budget, a size or a supplier.')}
        </p>
      )}
      <DragDropContext onDragEnd={move}>
        <ZoomAwareDroppable droppableId="fields">
          {({ innerRef, droppableProps, placeholder }) => (
            <ul ref={innerRef} {...droppableProps}>
              {fields.map((field, at) =>
                edited === field.id ? (
                  <li key={field.id}>
                    <FieldForm
                      field={field}
                      scopes={scopesFor(field)}
                      onSave={draft => save(draft, field)}
                      onCancel={close}
                    />
                  </li>
                ) : (
                  <FieldRow
                    key={field.id}
                    field={field}
                    index={at}
                    isInherited={isInheritedListField(field, { ...place, inheritedListIds })}
                    onEdit={mayManage ? () => setEdited(field.id) : undefined}
                    onCopy={mayManage ? () => setCopied(field) : undefined}
                    onDelete={mayDelete ? () => void remove(field) : undefined}
                  />
                ),
              )}
              {placeholder}
            </ul>
          )}
        </ZoomAwareDroppable>
      </DragDropContext>
      {edited === 'new' && <FieldForm scopes={scopesFor()} onSave={save} onCancel={close} />}
      {mayManage && edited !== 'new' && (
        <Button variant="ghost" size="sm" className="self-start" onClick={() => setEdited('new')}>
          <RiridaPlus size={14} />
          {t('Add field')}
        </Button>
      )}
      {mayManage && !place.listId && !!place.spaceId && <Inheritance place={place} />}
      {copied && (
        <DestinationPicker
          open
          onOpenChange={() => setCopied(null)}
          workspaceId={place.workspaceId ?? undefined}
          title={t('Copy {0} to another list', copied.name)}
          confirmLabel={t('Copy')}
          onConfirm={choice => copyTo(copied, choice)}
        />
      )}
    </div>
  )
}
