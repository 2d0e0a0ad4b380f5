import { DragDropContext } from '@hello-pangea/dnd'
import { useState } from 'react'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useText } from '#client/tasks/fields/copy.ts'
import { type FieldDraft, FieldForm } from '#client/tasks/fields/FieldForm.tsx'
import { FieldRow } from '#client/tasks/fields/FieldRow.tsx'
import type { AdaptedField, CustomFieldDataAdapter } from '#client/tasks/shared/openCustomFieldManager.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { Skeleton } from '#client/ui/kit/Skeleton.tsx'
import { ZoomAwareDroppable } from '#client/ui/viewport/ZoomAwareDragAndDrop.tsx'
import type { CustomField } from '#common/fields/customFields.ts'

/** Rows and forms know fields by their place too. */
const asCustomField = (field: AdaptedField) =>
  ({ ...field, location_type: 'workspace', location_id: field.id, workspace_id: null }) as CustomField

/** The fields that another feature stores itself. Those that were taken away wait below the others. */
export function AdaptedFields({ adapter }: { adapter: CustomFieldDataAdapter }) {
  const t = useText()
  const { answer, error, refresh, reload } = useAnswer(adapter.load)
  const [edited, setEdited] = useState('')
  const close = () => setEdited('')
  if (!answer) return error ? <ErrorNotice error={error} onRetry={reload} /> : <Skeleton className="h-[120px]" />

  const fields = answer.filter(({ archived }) => !archived)
  const archived = answer.filter(field => field.archived)
  async function change(work: () => Promise<unknown>, failed: string) {
    const isDone = await attempt(work, { failed })
    refresh()
    return isDone
  }
  async function save(id: string | null, { name, field_type, options, is_required }: FieldDraft) {
    const isDone = await change(
      () => adapter.save(id, { name, field_type, options, is_required }),
      t('The field was not saved'),
    )
    if (isDone) close()
    return isDone
  }
  const form = (field?: AdaptedField) => (
    <FieldForm
      workspaceId={null}
      field={field && asCustomField(field)}
      scopes={[]}
      types={adapter.types}
      onSave={draft => save(field?.id ?? null, draft)}
      onCancel={close}
    />
  )
  return (
    <div className="field-manager">
      <p className="field-manager-note">{adapter.description}</p>
      <DragDropContext
        onDragEnd={({ source, destination }) => {
          if (!destination || destination.index === source.index) return
          const moved = fields[source.index]!
          const order = fields.toSpliced(source.index, 1).toSpliced(destination.index, 0, moved)
          void change(() => adapter.reorder(order.map(({ id }) => id)), t('The order was not saved'))
        }}
      >
        <ZoomAwareDroppable droppableId="fields">
          {({ innerRef, droppableProps, placeholder }) => (
            <ul ref={innerRef} {...droppableProps}>
              {fields.map((field, at) =>
                edited === field.id ? (
                  <li key={field.id}>{form(field)}</li>
                ) : (
                  <FieldRow
                    key={field.id}
                    field={asCustomField(field)}
                    index={at}
                    isInherited={false}
                    placeName={adapter.scopeLabel}
                    onEdit={adapter.canManage ? () => setEdited(field.id) : undefined}
                    deleteLabel={t('Archive field')}
                    onDelete={
                      adapter.canManage
                        ? () => void change(() => adapter.remove(field.id), t('The field was not saved'))
                        : undefined
                    }
                  />
                ),
              )}
              {placeholder}
            </ul>
          )}
        </ZoomAwareDroppable>
      </DragDropContext>
      {edited === 'new' && form()}
      {adapter.canManage && edited !== 'new' && (
        <Button
          variant="ghost"
          size="sm"
          className="self-start"
          disabled={answer.length >= adapter.limit}
          onClick={() => setEdited('new')}
        >
          <RiridaPlus size={14} />
          {t('Add field')}
        </Button>
      )}
      {adapter.canManage && archived.length > 0 && (
        <details>
          <summary>{t('Archived fields')}</summary>
          <ul>
            {archived.map(({ id, name }) => (
              <li key={id} className="flex items-center justify-between gap-sm">
                <bdi>{name}</bdi>
                <Button
                  variant="link"
                  onClick={() => void change(() => adapter.restore(id), t('The field was not restored'))}
                >
                  {t('Restore')}
                </Button>
              </li>
            ))}
          </ul>
        </details>
      )}
    </div>
  )
}
