/*
 * Draws the rows of a planning report as a Gantt chart through the shared task view. Each row is
 * first reshaped into a task record, then its status is looked up among the statuses of its own
 * place and its priority in the catalog. A click leads to the task's address. When the report
 * holds fewer rows than its total, a note above the chart says so.
 */
import { useMemo } from 'react'
import { useNavigate } from 'react-router'
import { useTaskPriorityCatalog } from '#client/core/tasks/useTaskPriorities.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/planning/copy.ts'
import { GanttView } from '#client/tasks/shared/GanttView.tsx'
import { taskAddress } from '#client/tasks/shared/openTask.ts'
import { useTaskPlaces } from '#client/tasks/shared/useTaskPlaces.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { PlanningReport } from '#common/planning/planningReport.ts'
import { describeTaskPriority, prioritiesForTask } from '#common/tasks/priorities.ts'
import { findStatusOption } from '#common/tasks/statusVocabulary.ts'

/** The planned work as bars over the days. */
export default function PlanningGantt({ report: { rows, total } }: { report: PlanningReport }) {
  const t = useText()
  const navigate = useNavigate()
  const { language } = useLanguage()
  const { statuses, placeOf } = useTaskPlaces()
  const priorities = useTaskPriorityCatalog()
  // Keeps the same array until the rows change, so a mere re-render hands the chart no new tasks.
  // The cast switches off type checking, so a renamed row field goes unnoticed here.
  const tasks = useMemo(
    () => rows.map(row => ({ ...row, start_date: row.start, due_date: row.due }) as unknown as RecordOf<'Task'>),
    [rows],
  )
  return (
    <>
      {rows.length < total && (
        <p className="report-note">{t('The first {0} of {1} tasks. Filters narrow them down.', rows.length, total)}</p>
      )}
      <GanttView
        tasks={tasks}
        showSubtasks
        statusOptions={statuses}
        resolveTaskStatus={task => findStatusOption(placeOf(task).statuses, task)}
        resolveTaskPriority={task => describeTaskPriority(task.priority, language, prioritiesForTask(priorities, task))}
        onTaskClick={task => void navigate(taskAddress(task.id))}
      />
    </>
  )
}
