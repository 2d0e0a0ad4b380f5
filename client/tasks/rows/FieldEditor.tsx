import { useLayoutEffect, useRef, useState } from 'react'
import CustomFieldRenderer from '#client/tasks/fields/CustomFieldRenderer.tsx'
import { fieldKindOf, TSHIRT_SIZES } from '#client/tasks/fields/fieldTypes.ts'
import OptionMenu from '#client/tasks/fields/OptionMenu.tsx'
import type { LayerProps } from '#client/ui/editors/ChoiceMenu.tsx'
import DayPicker from '#client/ui/editors/DayPicker.tsx'
import PeopleMenu from '#client/ui/editors/PeopleMenu.tsx'
import { useSaveOnLeave } from '#client/ui/editors/useSaveOnLeave.ts'
import { Popover, PopoverContent, PopoverTrigger } from '#client/ui/kit/Popover.tsx'
import { showWrongField } from '#client/ui/kit/showWrongField.ts'
import { isSame } from '#common/core/isSame.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { CustomField } from '#common/fields/customFields.ts'
import { parseOptionsValue, parsePeopleValue } from '#common/fields/fieldValues.ts'

interface FieldEditorProps extends LayerProps {
  task: RecordOf<'Task'>
  field: CustomField
  value: unknown
  onChange: (value: unknown) => void
}

/** Changes what a task holds in a custom field, from its cell in a list. */
export default function FieldEditor({ task, field, value, onChange, ...layer }: FieldEditorProps) {
  const { name, options = [] } = field
  const kind = fieldKindOf(field.field_type)
  if (kind === 'date') {
    const day = typeof value === 'string' && value ? value.slice(0, 10) : null
    return <DayPicker label={name} value={day} onChange={onChange} {...layer} />
  }
  if (kind === 'people') {
    const chosen = parsePeopleValue(value)
    const toggle = (email: string, isChosen: boolean) =>
      onChange(isChosen ? [...chosen, email] : chosen.filter(other => other !== email))
    return <PeopleMenu selected={chosen} onToggle={toggle} {...layer} />
  }
  if (kind === 'dropdown' || kind === 'labels' || kind === 'tshirt_size') {
    const isMultiple = kind === 'labels'
    return (
      <OptionMenu
        label={name}
        options={kind === 'tshirt_size' ? TSHIRT_SIZES : options}
        isMultiple={isMultiple}
        selected={parseOptionsValue(value)}
        onChange={chosen => onChange(isMultiple ? chosen : (chosen[0] ?? ''))}
        {...layer}
      />
    )
  }
  return <Writing task={task} field={field} value={value} onChange={onChange} {...layer} />
}

/** What is written is saved when the person is done with it, unless it can't be read or they press Escape. */
function Writing({ task, field, value, onChange, children, open, onOpenChange }: FieldEditorProps) {
  const [written, setWritten] = useState<{ value: unknown }>()
  const content = useRef<HTMLDivElement>(null)
  /** What is still to be saved: Escape closes the editor before anything is drawn again, and a page that goes draws nothing more. */
  const unsaved = useRef(written)
  useLayoutEffect(() => {
    unsaved.current = content.current?.querySelector('[aria-invalid=true]') ? undefined : written
  })
  function save() {
    const { current } = unsaved
    unsaved.current = undefined
    if (current && !isSame(current.value ?? '', value ?? '')) onChange(current.value)
  }
  useSaveOnLeave(save)
  function change(isOpen: boolean) {
    if (!isOpen) save()
    setWritten(undefined)
    onOpenChange?.(isOpen)
  }
  return (
    <Popover open={open} onOpenChange={change}>
      <PopoverTrigger>{children}</PopoverTrigger>
      <PopoverContent
        ref={content}
        aria-label={field.name}
        className="task-field-editor"
        onEscapeKeyDown={() => {
          unsaved.current = undefined
        }}
        onKeyDown={event => {
          const isLong = event.target instanceof HTMLTextAreaElement && fieldKindOf(field.field_type) === 'textarea'
          const isButton = event.target instanceof HTMLButtonElement // Enter presses it
          if (event.key === 'Enter' && !isLong && !isButton && !event.nativeEvent.isComposing) {
            event.preventDefault()
            if (!showWrongField(event.currentTarget)) change(false)
          }
        }}
      >
        <CustomFieldRenderer
          field={field}
          value={written ? written.value : value}
          taskId={task.id}
          workspaceId={task.workspace_id}
          onChange={next => setWritten({ value: next })}
        />
      </PopoverContent>
    </Popover>
  )
}
