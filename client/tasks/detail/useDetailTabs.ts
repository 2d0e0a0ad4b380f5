import { useCallback, useState } from 'react'
import { isSlotFilled } from '#client/shell/shared/Slot.tsx'
import { useText } from '#client/tasks/detail/copy.ts'
import type { TaskDetailTab } from '#client/tasks/detail/taskDetail.ts'
import type { TaskDetailTabItem } from '#client/tasks/shared/TaskDetailTabs.tsx'
import type { RecordOf } from '#common/core/records.ts'

/** The tabs of an open task, as far as there is something behind them. */
export function useDetailTabs(task: RecordOf<'Task'>, isSinglePane: boolean, initialTab?: string | null) {
  const t = useText()
  const [chosen, setChosen] = useState(initialTab)
  const items = task.action_items?.flatMap(checklist => checklist.items)
  const all: (TaskDetailTabItem<TaskDetailTab> & { isThere: boolean })[] = [
    { id: 'overview', label: t('Overview'), isThere: true },
    { id: 'subtasks', label: t('Subtasks'), count: task.subtask_count, isThere: isSlotFilled('TaskSubtasks') },
    {
      id: 'action',
      label: t('Action items'),
      count: items?.length,
      isThere: isSlotFilled('TaskChecklists') || isSlotFilled('TaskLinks'),
    },
    { id: 'activity', label: t('Activity'), isThere: isSinglePane && isSlotFilled('TaskActivity') },
  ]
  const tabs = all.filter(({ isThere }) => isThere)
  const tab = tabs.find(({ id }) => id === chosen)?.id ?? 'overview'
  const showTab = useCallback((id: TaskDetailTab) => setChosen(id), [])
  return { tabs, tab, showTab }
}
