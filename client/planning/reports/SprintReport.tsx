/*
 * Shows a sprint in three layers: its goal and dates, a figure for each part of its scope, and a
 * line of what was left day by day. Choosing a figure opens the tasks behind it, and choosing it
 * again closes them. The unit, points or tasks, settles what the chart measures; the figures
 * always show tasks as the value and points in the label.
 */
import { useState } from 'react'
import { Link } from 'react-router'
import { useDates } from '#client/core/text/useDates.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/planning/copy.ts'
import { MetricList } from '#client/planning/reports/MetricList.tsx'
import { taskAddress } from '#client/tasks/shared/openTask.ts'
import { DashboardSeriesPlot } from '#client/ui/charts/DashboardSeriesPlot.tsx'
import { formatNumber } from '#common/core/text/numbers.ts'
import { planningLabelFor } from '#common/planning/planningLabels.ts'
import type { PlanningQuery } from '#common/planning/planningQuery.ts'
import type { ScopePart, SprintReport as Report } from '#common/planning/planningReport.ts'

/**
 * Keys of the report as well as of its labels, in the order in which the figures stand.
 */
const parts = ['committed', 'added', 'removed', 'completed', 'remaining', 'changes'] as const

interface SprintReportProps {
  report: Report
  /**
   * Left out, the unit is worked out from the report.
   */
  unit?: PlanningQuery['unit']
}

/** What a sprint began with, what came and went, and how it ended or stands. */
export default function SprintReport({ report, unit }: SprintReportProps) {
  const t = useText()
  const { language } = useLanguage()
  const { formatDate } = useDates()
  const say = planningLabelFor(language)
  const sayPoints = usePointWords()
  // A given unit decides. Without one, points are used as soon as any were committed or added: 0
  // committed and 3 added gives points, 0 and 0 gives tasks.
  const isPoints = unit === 'points' || (!unit && report.committed.points + report.added.points > 0)
  const { cycle, days, committed } = report
  // The key names the field of each day that the chart reads, so it has to be in the same unit as
  // the remaining line. The series is left out when nothing was committed in that unit.
  const plan = {
    key: isPoints ? 'idealPoints' : 'idealTasks',
    name: t('If every day took the same'),
    color: 'var(--rd-text-muted)',
    isPlan: true,
  } as const
  /** What only came later was in no plan. */
  const hasPlan = (isPoints ? committed.points : committed.tasks) > 0
  /** Whose tasks are listed. */
  const [chosen, setChosen] = useState<(typeof parts)[number]>()
  return (
    <>
      {cycle && (
        <header>
          <h2 className="report-heading">
            <bdi>{cycle.goal || cycle.name}</bdi>
          </h2>
          <p className="report-note">
            {t('{0} to {1}', formatDate(cycle.start), formatDate(cycle.end))}
            {cycle.closed_at && ` · ${t('Closed on {0}', formatDate(cycle.closed_at))}`}
          </p>
        </header>
      )}
      <MetricList
        items={parts.map(part => {
          // A part without entries cannot be chosen, even if it counts tasks, since its list would
          // have no titles to show.
          const { tasks, points, entries } = report[part]
          return {
            key: part,
            label: `${say(part)} · ${sayPoints(points)}`,
            value: formatNumber(tasks, language),
            isChosen: part === chosen,
            onSelect: entries.length ? () => setChosen(part === chosen ? undefined : part) : undefined,
          }
        })}
      />
      {chosen && <SprintPart name={say(chosen)} part={report[chosen]} />}
      {days.length > 1 && (
        <section aria-label={t('Left to do')}>
          <h3 className="report-heading">
            {t('Left to do')} <small>{isPoints ? t('Points') : t('Tasks')}</small>
          </h3>
          <DashboardSeriesPlot
            kind="line"
            group={t('Day')}
            rows={days.map(day => ({ ...day, name: formatDate(day.day, { day: 'numeric', month: 'short' }) }))}
            series={[
              ...(hasPlan ? [plan] : []),
              { key: isPoints ? 'points' : 'tasks', name: say('remaining'), color: 'var(--rd-info)' },
            ]}
          />
        </section>
      )}
    </>
  )
}

/**
 * A hook, because the words depend on the language; it returns the function that picks singular
 * for exactly 1 and plural for the rest, 0 included.
 */
function usePointWords() {
  const t = useText()
  return (points: number) => (points === 1 ? t('{0} point', 1) : t('{0} points', points))
}

/**
 * Lists the entries of one part. The key joins id and position, so a task that occurs twice still
 * gets distinct keys. An entry with an earlier value shows the change, as in 3 → 5 points, and an
 * earlier 0 counts as a value, too. The part may count more tasks than it lists: 30 tasks with 20
 * entries end in "10 more".
 */
function SprintPart({ name, part: { tasks, entries } }: { name: string; part: ScopePart }) {
  const t = useText()
  const sayPoints = usePointWords()
  return (
    <ul aria-label={name} className="report-sprint-part">
      {entries.map(({ id, title, points, before }, at) => (
        <li key={`${id} ${at}`}>
          {title ? (
            <Link to={taskAddress(id)}>
              <bdi>{title}</bdi>
            </Link>
          ) : (
            <span className="text-muted">{t('Deleted or restricted task')}</span>
          )}
          <small>{before === undefined ? sayPoints(points) : t('{0} → {1} points', before, points)}</small>
        </li>
      ))}
      {tasks > entries.length && <li>{t('{0} more', tasks - entries.length)}</li>}
    </ul>
  )
}
