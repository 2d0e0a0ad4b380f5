import { useState } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/tasks/copy.ts'
import { TaskFieldIcon } from '#client/tasks/list/TaskFieldIcon.tsx'
import { TaskViewOrderList } from '#client/tasks/list/TaskViewOrderList.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { RiridaSearchInput } from '#client/ui/kit/RiridaSearchInput.tsx'
import { Switch } from '#client/ui/kit/Switch.tsx'
import { mentions } from '#common/core/words.ts'
import {
  DEFAULT_VISIBLE_TASK_FIELDS,
  resolveVisibleTaskFields,
  type TaskViewField,
  taskViewFieldLabel,
} from '#common/tasks/viewPreferences.ts'

interface TaskFieldChooserProps {
  value: readonly string[]
  fields: readonly TaskViewField[]
  onChange: (ids: string[]) => void
  /** Escape is then about what is being dragged. */
  onDragStateChange?: (isDragging: boolean) => void
}

/** Which fields of tasks show, and in which order. */
export function TaskFieldChooser({ value, fields, onChange, onDragStateChange }: TaskFieldChooserProps) {
  const t = useText()
  const { language } = useLanguage()
  const [search, setSearch] = useState('')
  const isSearching = !!search.trim()
  const visible = resolveVisibleTaskFields(value, fields)
  const hidden = fields.flatMap(({ id }) => (visible.includes(id) ? [] : id))
  const items = [...visible, ...hidden].flatMap(id => {
    const field = fields.find(each => each.id === id)
    if (!field) return []
    const label = taskViewFieldLabel(field, language)
    return mentions([label], search) ? { ...field, label } : []
  })
  return (
    <>
      <RiridaSearchInput
        className="my-xs"
        aria-label={t('Find a field')}
        placeholder={t('Find a field')}
        value={search}
        onChange={event => setSearch(event.target.value)}
      />
      <TaskViewOrderList
        items={items}
        isDisabled={({ id, required }) => !!required || isSearching || !visible.includes(id)}
        onReorder={ids => {
          const others = visible.filter(id => !ids.includes(id)) // which are not offered here
          onChange([...others, ...ids.filter(id => visible.includes(id))])
        }}
        onDragStateChange={onDragStateChange}
        renderItem={({ id, label, required, fieldType }) => (
          <Switch
            checked={visible.includes(id)}
            disabled={required}
            onCheckedChange={isOn => onChange(isOn ? [...visible, id] : visible.filter(other => other !== id))}
          >
            <span className="flex items-center gap-sm">
              <TaskFieldIcon id={id} fieldType={fieldType} />
              <bdi>{label}</bdi>
            </span>
          </Switch>
        )}
      />
      <Button
        variant="ghost"
        size="sm"
        className="justify-start"
        onClick={() => onChange([...DEFAULT_VISIBLE_TASK_FIELDS])}
      >
        {t('Restore standard fields')}
      </Button>
    </>
  )
}
