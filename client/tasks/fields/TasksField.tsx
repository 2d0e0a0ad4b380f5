import { useState } from 'react'
import { Link } from 'react-router'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useText } from '#client/tasks/fields/copy.ts'
import type { CustomFieldProps } from '#client/tasks/fields/CustomFieldRenderer.tsx'
import { taskAddress } from '#client/tasks/shared/openTask.ts'
import { usePlaces } from '#client/ui/destination/usePlaces.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { CloseGlyph } from '#client/ui/kit/glyphs.tsx'
import { Popover, PopoverContent, PopoverTrigger } from '#client/ui/kit/Popover.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { TaskSearch } from '#client/ui/pickers/TaskSearch.tsx'
import { StatusProgressCircle } from '#client/ui/status/StatusProgressCircle.tsx'
import { parseOptionsValue } from '#common/fields/fieldValues.ts'
import { createTaskStatusResolver } from '#common/tasks/taskStatusState.ts'

/** Other tasks, as far as the person may see them. Each opens over the page. */
export function TasksField({ field: { name }, value, onChange, taskId, workspaceId, readOnly }: CustomFieldProps) {
  const t = useText()
  const [isChoosing, setIsChoosing] = useState(false)
  const workspace = workspaceId ?? undefined
  const ids = parseOptionsValue(value)
  const search = ids.length ? { query: { id: ids }, projection: 'task_list', limit: 200 } : null
  const { records: tasks } = useRecords('Task', search, { workspaceId: workspace })
  const { spaces } = usePlaces(workspace)
  const statusOf = createTaskStatusResolver({ spaces })
  if (readOnly && !tasks.length) return
  return (
    <ul aria-label={name} className="custom-field-tasks">
      {tasks.map(task => (
        <li key={task.id}>
          <Link to={taskAddress(task.id)}>
            <StatusProgressCircle status={statusOf(task)} size={14} />
            <bdi className="truncate">{task.title}</bdi>
          </Link>
          {!readOnly && (
            <RiridaIconButton
              label={t('Remove {0}', task.title)}
              onClick={() => void onChange(ids.filter(id => id !== task.id))}
            >
              <CloseGlyph />
            </RiridaIconButton>
          )}
        </li>
      ))}
      {!readOnly && (
        <li>
          <Popover open={isChoosing} onOpenChange={setIsChoosing}>
            <PopoverTrigger>
              <RiridaIconButton label={t('Add a task to {0}', name)}>
                <RiridaPlus size={16} />
              </RiridaIconButton>
            </PopoverTrigger>
            <PopoverContent aria-label={name} className="w-[360px] p-0">
              <TaskSearch
                label={t('Add a task to {0}', name)}
                workspaceId={workspaceId}
                leaveOut={taskId ? [taskId, ...ids] : ids}
                onChoose={({ id }) => {
                  setIsChoosing(false)
                  void onChange([...ids, id])
                }}
              />
            </PopoverContent>
          </Popover>
        </li>
      )}
    </ul>
  )
}
