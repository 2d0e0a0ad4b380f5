import '#client/tasks/fields/CustomFieldManager.css'
import { DragDropContext } from '@hello-pangea/dnd'
import { useState } from 'react'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useRegistrationAvailability } from '#client/office/shared/useRegistrationAvailability.ts'
import { AdaptedFields } from '#client/tasks/fields/AdaptedFields.tsx'
import { useText } from '#client/tasks/fields/copy.ts'
import { FieldForm } from '#client/tasks/fields/FieldForm.tsx'
import { FieldRow } from '#client/tasks/fields/FieldRow.tsx'
import { Inheritance } from '#client/tasks/fields/Inheritance.tsx'
import { useAllCustomFields, useCustomFields } from '#client/tasks/fields/useCustomFields.ts'
import { useFieldActions } from '#client/tasks/fields/useFieldActions.tsx'
import type { ManagedPlace } from '#client/tasks/shared/openCustomFieldManager.ts'
import { DestinationPicker } from '#client/ui/destination/DestinationPicker.tsx'
import { usePlaces } from '#client/ui/destination/usePlaces.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Skeleton } from '#client/ui/kit/Skeleton.tsx'
import { ZoomAwareDroppable } from '#client/ui/viewport/ZoomAwareDragAndDrop.tsx'
import { type CustomField, isInheritedListField, sortCustomFields } from '#common/fields/customFields.ts'
import { isRegistrationFieldReady } from '#common/office/registration.ts'

/** The custom fields of a place, to add, change, order, copy and delete them. */
export default function CustomFieldManager({ place }: { place: ManagedPlace }) {
  return place.dataAdapter ? <AdaptedFields adapter={place.dataAdapter} /> : <PlaceFields place={place} />
}

function PlaceFields({ place }: { place: ManagedPlace }) {
  const t = useText()
  const { canManageCustomFields: mayManage, canDeleteCustomFields: mayDelete } = useWorkspaceAccess()
  const { records: all, isLoading } = useAllCustomFields(place.workspaceId)
  const { fields: visible, inheritedListIds } = useCustomFields(place)
  const isWholeWorkspace = !place.spaceId && !place.listId && !place.taskId && !place.personalOwnerEmail
  const fields = isWholeWorkspace ? sortCustomFields(all) : visible
  const isInherited = (field: CustomField) => isInheritedListField(field, { ...place, inheritedListIds })
  const { scopesFor, save, take, copyTo, remove, move } = useFieldActions({ place, fields, all, isInherited })

  const { spaces, lists } = usePlaces(place.workspaceId ?? undefined)
  const placeName = ({ location_id: id }: CustomField) =>
    id === place.spaceId || id === place.listId ? undefined : [...spaces, ...lists].find(each => each.id === id)?.name
  const isOfficial = ({ field_type }: CustomField) => field_type === 'registration_number'
  const availability = useRegistrationAvailability(place.workspaceId, fields.some(isOfficial))
  const mayCopy = (field: CustomField) =>
    mayManage && (!isOfficial(field) || isRegistrationFieldReady(field.registration, availability))
  /** The field whose form is open: its id, or "new". */
  const [edited, setEdited] = useState(place.isAdding ? 'new' : '')
  const [copied, setCopied] = useState<{ field: CustomField; to: 'list' | 'space' } | null>(null)
  const close = () => setEdited('')
  const closeIfDone = async (work: Promise<boolean>) => {
    const isDone = await work
    if (isDone) close()
    return isDone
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
                      workspaceId={place.workspaceId}
                      field={field}
                      scopes={scopesFor(field)}
                      numbers={fields}
                      onSave={draft => closeIfDone(save(draft, field))}
                      onCancel={close}
                    />
                  </li>
                ) : (
                  <FieldRow
                    key={field.id}
                    field={field}
                    index={at}
                    isInherited={isInherited(field)}
                    placeName={placeName(field)}
                    onEdit={mayManage ? () => setEdited(field.id) : undefined}
                    onCopy={mayCopy(field) ? to => setCopied({ field, to }) : undefined}
                    onDelete={mayDelete ? () => void remove(field) : undefined}
                  />
                ),
              )}
              {placeholder}
            </ul>
          )}
        </ZoomAwareDroppable>
      </DragDropContext>
      {edited === 'new' && (
        <FieldForm
          workspaceId={place.workspaceId}
          scopes={scopesFor()}
          numbers={fields}
          known={all.filter(field => !fields.includes(field))}
          placeName={placeName}
          onTake={field => void closeIfDone(take(field))}
          onSave={draft => closeIfDone(save(draft))}
          onCancel={close}
        />
      )}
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
          mode={copied.to === 'space' ? 'container' : 'list'}
          title={t(copied.to === 'space' ? 'Copy {0} to another space' : 'Copy {0} to another list', copied.field.name)}
          confirmLabel={t('Copy')}
          onConfirm={({ spaceId, listId }) => copyTo(copied.field, copied.to, { spaceId, listId })}
        />
      )}
    </div>
  )
}
