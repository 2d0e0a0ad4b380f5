import { useCallback, useState } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { isSlotFilled } from '#client/shell/shared/Slot.tsx'
import { useText } from '#client/tasks/detail/copy.ts'
import type { TaskDetailTab } from '#client/tasks/detail/taskDetail.ts'
import type { TaskDetailTabItem } from '#client/tasks/shared/TaskDetailTabs.tsx'
import type { RecordOf } from '#common/core/records.ts'

/** The tabs of an open task, as far as there is something behind them. */
export function useDetailTabs(task: RecordOf<'Task'>, isSinglePane: boolean, initialTab?: string | null) {
  const t = useText()
  const [chosen, setChosen] = useState(initialTab)
  const { counts } = useRecords('Task', { query: { parent_task_id: task.id }, countBy: 'status', limit: 1 })
  const subtasks = counts && Object.values(counts).reduce((sum, count) => sum + count, 0)

  const all: (TaskDetailTabItem<TaskDetailTab> & { isThere: boolean })[] = [
    { id: 'overview', label: t('Overview'), isThere: true },
    { id: 'subtasks', label: t('Subtasks'), count: subtasks, isThere: isSlotFilled('TaskSubtasks') },
    {
      id: 'action',
      label: t('Action items'),
      count: task.action_items?.length,
      isThere: isSlotFilled('TaskChecklists') || isSlotFilled('TaskLinks'),
    },
    { id: 'activity', label: t('Activity'), isThere: isSinglePane && isSlotFilled('TaskActivity') },
  ]
  const tabs = all.filter(({ isThere }) => isThere)
  const tab = tabs.find(({ id }) => id === chosen)?.id ?? 'overview'
  const showTab = useCallback((id: TaskDetailTab) => setChosen(id), [])
  return { tabs, tab, showTab }
}
