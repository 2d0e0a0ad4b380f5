import { useCallback, useState } from 'react'
import { useLocation } from 'react-router'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { useText } from '#client/tasks/detail/copy.ts'
import type { TaskDetailTab } from '#client/tasks/detail/taskDetail.ts'
import type { TaskDetailTabItem } from '#client/tasks/detail/TaskDetailTabs.tsx'
import type { DetailLayout } from '#client/tasks/detail/useDetailLayout.ts'
import { isSlotFilled } from '#client/ui/frame/Slot.tsx'
import type { RecordOf } from '#common/core/records.ts'

/** Which tab somebody has left for a subtask: the way back leads to it. */
const left = new Map<string, TaskDetailTab>()

/** The tabs of an open task, as far as there is something behind them. */
export function useDetailTabs(
  task: RecordOf<'Task'>,
  { isCompact, isSinglePane }: Pick<DetailLayout, 'isCompact' | 'isSinglePane'>,
  initialTab?: string | null,
) {
  const t = useText()
  const visit = `${useLocation().key} ${task.id}`
  const [chosen, setChosen] = useState(() => left.get(visit) ?? initialTab)
  const items = task.action_items?.flatMap(checklist => checklist.items)
  const activity = isSinglePane &&
    isSlotFilled('TaskActivity') && { id: 'activity' as const, label: t('Activity'), count: task.comment_count }
  const all: (TaskDetailTabItem<TaskDetailTab> | false)[] = [
    { id: 'overview', label: isCompact ? t('Details') : t('Overview') },
    isSlotFilled('TaskSubtasks') && { id: 'subtasks', label: t('Subtasks'), count: task.subtask_count },
    // What people say comes first where not all tabs are in view.
    isCompact && activity,
    (isSlotFilled('TaskChecklists') || isSlotFilled('TaskLinks')) && {
      id: 'action',
      label: t('Action items'),
      count: items?.length,
    },
    // The hours of partners are in their own workspace.
    isSlotFilled('TaskTimeLog') && task.workspace_id === getActiveWorkspaceId() && { id: 'time', label: t('Time log') },
    !isCompact && activity,
  ]
  const tabs = all.filter(tab => !!tab)
  const tab = tabs.find(({ id }) => id === chosen)?.id ?? 'overview'
  const showTab = useCallback(
    (id: TaskDetailTab) => {
      if (id === 'activity' && !isSinglePane) return // it stands beside the tabs
      left.set(visit, id)
      setChosen(id)
    },
    [visit, isSinglePane],
  )
  return { tabs, tab, showTab }
}
