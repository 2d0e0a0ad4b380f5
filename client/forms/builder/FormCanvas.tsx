import { type DragEvent, type KeyboardEvent, useLayoutEffect, useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { useText } from '#client/forms/builder/copy.ts'
import { moveField, stepField } from '#client/forms/builder/editForm.ts'
import { NEW_FIELD } from '#client/forms/builder/FieldPalette.tsx'
import { FormFields } from '#client/forms/shared/FormFields.tsx'
import { FormRuntimeField } from '#client/forms/shared/FormRuntimeField.tsx'
import { RiridaArrowDown } from '#client/ui/icons/RiridaArrowDown.ts'
import { RiridaArrowUp } from '#client/ui/icons/RiridaArrowUp.ts'
import { RiridaCopy } from '#client/ui/icons/RiridaCopy.ts'
import { RiridaGrip } from '#client/ui/icons/RiridaGrip.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { RiridaTrash } from '#client/ui/icons/RiridaTrash.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import {
  FORM_FIELD_TYPES,
  formDirection,
  type FormElement,
  type FormFieldType,
  type FormSchema,
  formSchemaElements,
  isConditionWhole,
} from '#common/forms/schema.ts'

const STORED_FIELD = 'application/x-ririda-existing-field'
const nothing = () => {}

interface FormCanvasProps {
  schema: FormSchema
  selectedId?: string
  change: (change: (schema: FormSchema) => FormSchema) => void
  select: (id: string) => void
  add: (type: FormFieldType, at?: number) => void
  duplicate: (id: string) => void
  remove: (id: string) => void
  showPalette: () => void
}

interface Target {
  /** Missing at the end. */
  id?: string
  place: 'before' | 'after'
}

/** On which side of a field something is put that is held over it. */
function placeIn({ currentTarget, clientX, clientY }: DragEvent, { width }: FormElement): Target['place'] {
  const { left, top, width: across, height } = currentTarget.getBoundingClientRect()
  if (width === 4) return clientY > top + height / 2 ? 'after' : 'before'
  const isRight = clientX > left + across / 2
  const isRtl = getComputedStyle(currentTarget).direction === 'rtl'
  return isRight === isRtl ? 'before' : 'after'
}

const isField = ({ dataTransfer: { types } }: DragEvent) => types.includes(NEW_FIELD) || types.includes(STORED_FIELD)

export function FormCanvas(props: FormCanvasProps) {
  const { schema, selectedId, change, select, add, duplicate, remove, showPalette } = props
  const t = useText()
  const [target, setTarget] = useState<Target>()
  const [said, setSaid] = useState('')
  const elements = formSchemaElements(schema)
  const canvas = useRef<HTMLDivElement>(null)
  const end = useRef<HTMLButtonElement>(null)
  // What was added or chosen is in sight, also above the panel of a narrow page.
  useLayoutEffect(() => {
    if (selectedId) canvas.current!.querySelector('[data-selected=true]')?.scrollIntoView({ block: 'nearest' })
  }, [selectedId])
  const conditions = schema.settings.workflow?.conditionalRules ?? []
  const unfinished = new Set(conditions.flatMap(rule => (isConditionWhole(rule) ? [] : rule.targetFieldId)))
  const isOnlyTitle = elements.filter(({ type }) => type === 'TITLE').length === 1

  function hold(event: DragEvent, next: Target) {
    if (!isField(event)) return
    event.preventDefault()
    if (target?.id !== next.id || target?.place !== next.place) setTarget(next)
  }
  function drop(event: DragEvent) {
    if (!isField(event)) return
    event.preventDefault()
    setTarget(undefined)
    const { id, place } = target ?? { place: 'after' }
    const type = FORM_FIELD_TYPES.find(each => each === event.dataTransfer.getData(NEW_FIELD))
    const moved = event.dataTransfer.getData(STORED_FIELD)
    const at = id ? elements.findIndex(each => each.id === id) + (place === 'after' ? 1 : 0) : undefined
    if (type) add(type, at)
    else if (moved !== id) change(now => moveField(now, moved, id, place))
  }

  /** With the arrows, on the grip. */
  function step(event: KeyboardEvent<HTMLElement>, { id, label }: FormElement) {
    const isRtl = getComputedStyle(event.currentTarget.closest('.form-grid')!).direction === 'rtl'
    const back = ['ArrowUp', isRtl ? 'ArrowRight' : 'ArrowLeft']
    const isBack = back.includes(event.key)
    if (!isBack && !event.key.startsWith('Arrow')) return
    event.preventDefault()
    const grip = event.currentTarget
    const next = stepField(schema, id, isBack ? -1 : 1)
    flushSync(() => {
      change(() => next)
      const places = formSchemaElements(next)
      setSaid(t('{0} is now at place {1} of {2}', label, places.findIndex(each => each.id === id) + 1, places.length))
    })
    grip.focus() // an element that moves within the page loses it
    grip.scrollIntoView({ block: 'nearest' })
  }

  return (
    // oxlint-disable-next-line jsx-a11y/no-static-element-interactions -- the grips do the same by keyboard
    <div
      ref={canvas}
      className="builder-canvas"
      onDragLeave={({ currentTarget, relatedTarget }) =>
        currentTarget.contains(relatedTarget as Node | null) || setTarget(undefined)
      }
      onDragEnd={() => setTarget(undefined)}
    >
      <div className="builder-sheet" dir={formDirection(schema)}>
        <FormFields>
          {elements.map(field => {
            const { id, type, label, width, logoDataUrl } = field
            return (
              // oxlint-disable-next-line jsx-a11y/no-static-element-interactions -- as above
              <div
                key={id}
                className="form-field builder-field"
                data-width={width}
                data-selected={id === selectedId}
                data-target={target?.id === id ? target.place : undefined}
                draggable
                onDragStart={({ dataTransfer }) => {
                  dataTransfer.effectAllowed = 'move'
                  dataTransfer.setData(STORED_FIELD, id)
                }}
                onDragOver={event => hold(event, { id, place: placeIn(event, field) })}
                onDrop={drop}
              >
                <div inert>
                  {type === 'LOGO' && !logoDataUrl ? (
                    <div className="rd-field">{label}</div>
                  ) : (
                    <FormRuntimeField
                      field={field}
                      value={undefined}
                      onChange={nothing}
                      workspaceId={getActiveWorkspaceId()}
                      isPaid={schema.settings.payment?.field === id}
                    />
                  )}
                  {unfinished.has(id) && <p className="rd-hint rd-hint--error">{t('Fill in the blank first.')}</p>}
                  {type === 'TITLE' && schema.description && (
                    <p className="builder-description">{schema.description}</p>
                  )}
                </div>
                <button
                  type="button"
                  className="builder-pick"
                  aria-label={label || type}
                  aria-pressed={id === selectedId}
                  onClick={() => select(id)}
                />
                <RiridaIconButton
                  className="builder-grip"
                  label={t('Move field')}
                  onClick={() => select(id)}
                  onKeyDown={event => step(event, field)}
                >
                  <RiridaGrip />
                </RiridaIconButton>
                {!(type === 'TITLE' && isOnlyTitle) && (
                  <span className="builder-tools">
                    <RiridaIconButton
                      className="builder-step"
                      label={t('Move up')}
                      onClick={() => change(now => stepField(now, id, -1))}
                    >
                      <RiridaArrowUp />
                    </RiridaIconButton>
                    <RiridaIconButton
                      className="builder-step"
                      label={t('Move down')}
                      onClick={() => change(now => stepField(now, id, 1))}
                    >
                      <RiridaArrowDown />
                    </RiridaIconButton>
                    {type !== 'LOGO' && (
                      <RiridaIconButton label={t('Duplicate field')} onClick={() => duplicate(id)}>
                        <RiridaCopy />
                      </RiridaIconButton>
                    )}
                    <RiridaIconButton
                      label={t('Delete field')}
                      onClick={() => {
                        remove(id)
                        end.current!.focus({ preventScroll: true })
                      }}
                    >
                      <RiridaTrash />
                    </RiridaIconButton>
                  </span>
                )}
              </div>
            )
          })}
        </FormFields>
        {elements.every(({ type }) => type === 'TITLE') && (
          <div className="builder-hint">
            <strong>{t('Add new fields here')}</strong>
            <p className="max-md:hidden">{t('Drag a field from the panel and drop it in this area')}</p>
          </div>
        )}
        <button
          ref={end}
          type="button"
          className="builder-end"
          data-target={!!target && !target.id}
          onClick={showPalette}
          onDragOver={event => hold(event, { place: 'after' })}
          onDrop={drop}
        >
          <RiridaPlus aria-hidden />
          {target ? t('Drop here to add the field') : t('Add Field')}
        </button>
        <div className="rd-button rd-button--secondary builder-send">{schema.settings.submitButtonText}</div>
        <output className="sr-only">{said}</output>
      </div>
    </div>
  )
}
