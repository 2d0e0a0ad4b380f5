/*
 * Turns the tasks of a report into the headers and cells of a PlanningTable. A catalog holds a
 * name and a drawing function for every possible column, and the plan of the view picks which of
 * them appear and in what order. The task itself comes first in each row. Values that are missing
 * mostly become empty cells, not zeros, so that "unknown" and "none" do not look alike.
 */
import type { ReactNode } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/planning/copy.ts'
import { PeopleNames } from '#client/planning/reports/PeopleNames.tsx'
import { signedDuration } from '#client/planning/reports/PlanningMetrics.tsx'
import { PlanningTable } from '#client/planning/reports/PlanningTable.tsx'
import { type PlanningColumn, planningViews } from '#client/planning/reports/planningViews.ts'
import { ReportTask } from '#client/planning/reports/ReportTask.tsx'
import { useReportWords } from '#client/planning/reports/useReportWords.ts'
import { useTaskPlaces } from '#client/tasks/shared/useTaskPlaces.ts'
import { Badge } from '#client/ui/kit/Badge.tsx'
import { formatNumber } from '#common/core/text/numbers.ts'
import type { PlannedTask } from '#common/planning/plannedTask.ts'
import { allocatedMinutes } from '#common/planning/planningEffort.ts'
import { planningLabelFor } from '#common/planning/planningLabels.ts'
import type { PlanningQuery, PlanningView } from '#common/planning/planningQuery.ts'
import type { PlanningReport } from '#common/planning/planningReport.ts'

interface PlanningTasksProps {
  report: PlanningReport
  /** What the view has to say. */
  plan: (typeof planningViews)[PlanningView]
  /**
   * Its from and to bound the period for the allocated column. The report page passes the query
   * with the server's values filled in, so a period that the address leaves out can still be
   * there.
   */
  query: PlanningQuery
  loadMore: () => Promise<unknown>
}

/** The tasks that a view counts, with what it says about each. */
export function PlanningTasks({ report, plan, query, loadMore }: PlanningTasksProps) {
  const t = useText()
  const { language } = useLanguage()
  const { day, days, length, percent } = useReportWords()
  const { placeOf } = useTaskPlaces()
  const say = planningLabelFor(language)
  const { columns } = plan

  // Takes seconds although length takes minutes: 5400 seconds become 90 minutes. Zero gives an
  // empty cell, so tasks without any time do not fill the column with noughts.
  const hours = (seconds: number) => (seconds ? length(seconds / 60) : '')
  // Typed as a full record, so a new PlanningColumn does not compile until it has an entry here.
  // The functions run only for the columns of the view.
  const cells: Record<PlanningColumn, { name: string; draw: (task: PlannedTask) => ReactNode }> = {
    list: {
      name: t('List'),
      // A list that is not among the choices of the report leaves the cell empty.
      draw: task => <bdi>{report.choices.lists.find(({ id }) => id === task.list_id)?.name}</bdi>,
    },
    assignees: {
      name: t('Assignees'),
      // Without assignees this yields false, which React draws as nothing. The findings and the
      // allocated work use the same trick.
      draw: task => task.assignees.length > 0 && <PeopleNames emails={task.assignees} />,
    },
    start: { name: t('Start date'), draw: task => day(task.start) },
    due: { name: t('Due date'), draw: task => day(task.due) },
    completed_day: { name: t('Completed'), draw: task => day(task.completed_day) },
    findings: {
      name: t('Findings'),
      draw: ({ flags }) => {
        // Keeps only findings that this view counts, and never "incomplete". If the view counts
        // overdue and incomplete, a task flagged overdue, blocked and incomplete shows just the
        // overdue badge.
        const shown = flags.filter(flag => plan.signals.includes(flag) && flag !== 'incomplete')
        return (
          shown.length > 0 && (
            <span className="report-findings">
              {shown.map(flag => (
                <Badge key={flag} variant={flag === 'overdue' ? 'destructive' : 'secondary'}>
                  {say(flag)}
                </Badge>
              ))}
            </span>
          )
        )
      },
    },
    progress: { name: t('Progress'), draw: task => percent(task.progress) },
    expected: { name: t('Expected by today'), draw: task => percent(task.expected) },
    estimate: { name: t('Estimate'), draw: task => length(task.estimate) },
    allocated: {
      name: t('Work in this period'),
      // What is done is no work any more: the sums leave it out, too.
      draw: ({ completed, estimate, start, due }) =>
        !completed && length(allocatedMinutes({ estimate, start_date: start, due_date: due }, query.from, query.to)),
    },
    logged: { name: t('Time logged'), draw: task => hours(task.seconds + task.descendantSeconds) },
    spent: { name: t('Time spent'), draw: task => hours(task.allSpentSeconds) },
    difference: {
      name: t('Difference'),
      // Null means that there is no difference to tell and stays empty, while 0 is a real result
      // and is drawn. An error of -30 shows a minus sign before the length of 30 minutes.
      draw: task => (task.errorMinutes === null ? '' : signedDuration(task.errorMinutes, length)),
    },
    delay: { name: t('Delay'), draw: task => days(task.delay) },
    slip: { name: t('Slip from the first plan'), draw: task => days(task.slip) },
    points: { name: t('Points'), draw: task => (task.points === null ? '' : formatNumber(task.points, language)) },
  }
  // Headers and cells both walk through the same columns after the leading task, which keeps them
  // aligned, as PlanningTable matches them by position.
  return (
    <PlanningTable
      headers={[t('Task'), ...columns.map(column => cells[column].name)]}
      rows={report.rows.map(task => ({
        key: task.id,
        cells: [
          <ReportTask key="task" task={task} statuses={placeOf(task).statuses} />,
          ...columns.map(column => cells[column].draw(task)),
        ],
      }))}
      total={report.total}
      loadMore={loadMore}
    />
  )
}
