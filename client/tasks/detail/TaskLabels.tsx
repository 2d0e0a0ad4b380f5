import { useState } from 'react'
import { useText } from '#client/tasks/detail/copy.ts'
import { useTaskDetail } from '#client/tasks/detail/taskDetail.ts'
import { Badge } from '#client/ui/kit/Badge.tsx'
import { Chip } from '#client/ui/kit/Chip.tsx'
import { CloseGlyph } from '#client/ui/kit/glyphs.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Popover, PopoverContent, PopoverTrigger } from '#client/ui/kit/Popover.tsx'
import { tagNameKey, uniqueTagNames } from '#common/tasks/taskTags.ts'

/** The tags of the task by their names. */
export function TaskLabels() {
  const t = useText()
  const { task, capabilities, saveTaskPatch } = useTaskDetail()
  const [typed, setTyped] = useState('')
  const names = uniqueTagNames(task.tags)
  const shown = names.map(name => (
    <Badge key={name} variant="secondary">
      <bdi>{name}</bdi>
    </Badge>
  ))
  if (!capabilities.canEdit) return shown

  function add() {
    if (typed.trim()) void saveTaskPatch({ tags: uniqueTagNames([...names, typed]) })
    setTyped('')
  }
  return (
    <Popover onOpenChange={add}>
      <PopoverTrigger>
        <button type="button" aria-label={[t('Labels'), ...names].join(' ')} className="task-property-value">
          {shown}
        </button>
      </PopoverTrigger>
      <PopoverContent aria-label={t('Labels')} className="flex flex-col gap-sm p-sm">
        <Input
          aria-label={t('Add a label')}
          placeholder={t('Add a label')}
          value={typed}
          onChange={event => setTyped(event.target.value)}
          onKeyDown={event => event.key === 'Enter' && add()}
        />
        {names.map(name => (
          <Chip
            key={name}
            aria-label={t('Remove {0}', name)}
            onClick={() => saveTaskPatch({ tags: names.filter(other => tagNameKey(other) !== tagNameKey(name)) })}
          >
            <bdi>{name}</bdi>
            <CloseGlyph />
          </Chip>
        ))}
      </PopoverContent>
    </Popover>
  )
}
