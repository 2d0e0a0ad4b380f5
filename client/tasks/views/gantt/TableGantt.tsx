/*
 * Connects the shared GanttView to the surroundings of a task table. Statuses are looked up in the
 * place of each task, priorities in the catalog and in the current language. A click navigates to
 * the task, and a right click opens its menu at the pointer.
 */
import { type MouseEvent, useCallback } from 'react'
import { useNavigate } from 'react-router'
import { useTaskPriorityCatalog } from '#client/core/tasks/useTaskPriorities.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { openTaskMenu } from '#client/tasks/actions/taskQuestions.ts'
import { GanttView } from '#client/tasks/shared/GanttView.tsx'
import { taskAddress } from '#client/tasks/shared/openTask.ts'
import { useTaskTable } from '#client/tasks/TaskTable.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { describeTaskPriority, prioritiesForTask } from '#common/tasks/priorities.ts'
import { findStatusOption } from '#common/tasks/statusVocabulary.ts'

type Task = RecordOf<'Task'>

interface TableGanttProps {
  tasks: readonly Task[]
  showsSubtasks: boolean
  /**
   * Left out once there is nothing more to load.
   */
  onNearEnd?: () => void
}

/** The tasks of a `TaskTable` as a chart. */
export function TableGantt({ tasks, showsSubtasks, onNearEnd }: TableGanttProps) {
  const { language } = useLanguage()
  const navigate = useNavigate()
  const { statuses, placeOf } = useTaskTable()
  const priorities = useTaskPriorityCatalog()
  // The callbacks are made inside the JSX, which works only because nothing returns before it:
  // hooks have to run in the same order on each render.
  return (
    <GanttView
      tasks={tasks}
      showSubtasks={showsSubtasks}
      onNearEnd={onNearEnd}
      statusOptions={statuses}
      resolveTaskStatus={useCallback((task: Task) => findStatusOption(placeOf(task).statuses, task), [placeOf])}
      resolveTaskPriority={useCallback(
        (task: Task) => describeTaskPriority(task.priority, language, prioritiesForTask(priorities, task)),
        [language, priorities],
      )}
      onTaskClick={useCallback((task: Task) => void navigate(taskAddress(task.id)), [navigate])}
      onTaskContextMenu={openMenu}
    />
  )
}

function openMenu(task: Task, event: MouseEvent) {
  // Otherwise the browser would open its own menu too.
  event.preventDefault()
  openTaskMenu({ task, at: { x: event.clientX, y: event.clientY } })
}
