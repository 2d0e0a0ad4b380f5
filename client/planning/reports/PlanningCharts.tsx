import { useDates } from '#client/core/text/useDates.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/planning/copy.ts'
import { withSignal } from '#client/planning/reports/pickedSignals.ts'
import { planningViews } from '#client/planning/reports/planningViews.ts'
import { queryOfGroup } from '#client/planning/reports/queryOfGroup.ts'
import { useGroupName } from '#client/planning/reports/useGroupName.ts'
import { BreakdownChart } from '#client/ui/charts/BreakdownChart.tsx'
import { DashboardSeriesPlot } from '#client/ui/charts/DashboardSeriesPlot.tsx'
import { daysBetween } from '#common/core/days.ts'
import { planningLabelFor } from '#common/planning/planningLabels.ts'
import type { PlanningQuery } from '#common/planning/planningQuery.ts'
import type { PlanningBucket, PlanningGroup, PlanningReport } from '#common/planning/planningReport.ts'

interface PlanningChartsProps {
  report: PlanningReport
  query: PlanningQuery
  ask: (patch: PlanningQuery) => void
}

interface Series {
  key: string
  name: string
  color: string
  stack?: string
}

/** How the work of a view is spread, and how it went over time. */
export default function PlanningCharts({ report, query, ask }: PlanningChartsProps) {
  const t = useText()
  const { language } = useLanguage()
  const { formatDate } = useDates()
  const say = planningLabelFor(language)
  const { view = 'health', group = 'list' } = query
  const { measure = 'tasks', hasTrend } = planningViews[view]

  const nameOf = useGroupName(report, group)

  const open = { key: 'other', name: say('other_open'), color: 'var(--rd-info)', stack: 'tasks' }
  const overdue = { key: 'overdue', name: say('overdue'), color: 'var(--rd-danger)', stack: 'tasks' }
  const done = { key: 'completed', name: say('completed'), color: 'var(--rd-success)' }
  const measures: Record<
    typeof measure,
    { unit?: string; series: Series[]; sizeOf: (group: PlanningGroup) => number }
  > = {
    tasks: { series: [open, overdue, { ...done, stack: 'tasks' }], sizeOf: one => one.tasks },
    completed: { series: [done], sizeOf: one => one.completed },
    logged: {
      unit: t('Hours'),
      series: [{ key: 'logged', name: t('Time logged'), color: 'var(--chart-3)' }],
      sizeOf: one => one.seconds,
    },
    allocated: {
      unit: t('Hours'),
      series: [{ key: 'allocated', name: t('Work in this period'), color: 'var(--chart-3)' }],
      sizeOf: one => one.allocated,
    },
    progress: {
      unit: '%',
      series: [
        { key: 'progress', name: t('Average progress'), color: 'var(--rd-info)' },
        { key: 'expected', name: t('Expected by today'), color: 'var(--chart-2)' },
      ],
      sizeOf: one => (one.progress === null ? 0 : 1 + one.progress),
    },
  }
  const { unit, series, sizeOf } = measures[measure]
  // Only the first ones are drawn: what is late is among them, however small.
  const isLate = ({ overdue }: PlanningGroup) => Number(measure === 'tasks' && overdue > 0)
  const rows = report.groups
    .filter(sizeOf)
    .toSorted((a, b) => isLate(b) - isLate(a) || sizeOf(b) - sizeOf(a))
    .map(one => ({
      id: one.key || 'none',
      key: one.key,
      name: nameOf(one.key),
      other: Math.max(0, one.open - one.overdue),
      overdue: one.overdue,
      completed: one.completed,
      logged: toTenths(one.seconds / 3600),
      allocated: toTenths(one.allocated / 60),
      progress: one.progress,
      expected: one.expected,
    }))
  type Row = (typeof rows)[number]
  const titles = {
    list: t('By list'),
    space: t('By space'),
    person: t('By person'),
    status: t('By status'),
    priority: t('By priority'),
    type: t('By type'),
  }

  /** What the tasks behind a part of a bar are, besides lying in its group. */
  const signals: { [key: string]: string } = { other: 'open', overdue: 'overdue', completed: 'completed' }
  function choose(row: Row, key: string) {
    // The hours of one person: what they are made of.
    const detail =
      view === 'workload' && group === 'person' && row.key ? { detail: 'capacity', capacity_person: row.key } : {}
    const signal = signals[key]
    ask({ ...queryOfGroup(group, row, row.name), ...(signal && withSignal(query, signal)), ...detail })
  }
  return (
    <div className="report-charts">
      {rows.length > 0 && (
        <div>
          <BreakdownChart
            title={titles[group]}
            group={titles[group]}
            rows={rows}
            series={series as (Series & { key: keyof Row })[]}
            unit={unit}
            onSelect={choose}
          />
        </div>
      )}
      {hasTrend && report.buckets.length > 1 && (
        <section aria-label={t('Over time')}>
          <h3 className="report-heading">{t('Over time')}</h3>
          <DashboardSeriesPlot
            kind="line"
            group={lengthOf(report.buckets, t)}
            rows={report.buckets.map(bucket => ({
              ...bucket,
              name: formatDate(bucket.from, { day: 'numeric', month: 'short' }),
              hours: toTenths(bucket.seconds / 3600),
            }))}
            series={trends(view, t, say).map(({ basis, signal, ...one }) => ({
              ...one,
              onSelect: basis
                ? ({ from, to }: PlanningBucket) => ask({ from, to, basis, ...(signal && withSignal(query, signal)) })
                : undefined,
            }))}
          />
        </section>
      )}
    </div>
  )
}

/** Nobody plans by the minute. */
const toTenths = (hours: number) => Math.round(hours * 10) / 10

/** The first and the last week or month may lie in the period only in part. */
function lengthOf(buckets: readonly PlanningBucket[], t: ReturnType<typeof useText>) {
  const longest = Math.max(...buckets.map(({ from, to }) => daysBetween(from, to)))
  return longest < 1 ? t('Day') : longest < 7 ? t('Week') : t('Month')
}

interface Trend {
  key: 'created' | 'completed' | 'late' | 'open' | 'hours'
  name: string
  color: string
  /** By what tasks belong to a period, so that the report finds those that were counted. Nothing finds what was open then. */
  basis?: string
  signal?: string
}

function trends(view: PlanningQuery['view'], t: ReturnType<typeof useText>, say: (key: string) => string): Trend[] {
  const done: Trend = { key: 'completed', name: say('completed'), color: 'var(--rd-success)', basis: 'completed' }
  if (view === 'time') return [{ key: 'hours', name: t('Logged hours'), color: 'var(--chart-3)', basis: 'logged' }]
  if (view === 'delivery')
    return [done, { key: 'late', name: say('late'), color: 'var(--rd-danger)', basis: 'completed', signal: 'late' }]
  return [
    { key: 'created', name: t('Created'), color: 'var(--chart-2)', basis: 'created' },
    done,
    { key: 'open', name: say('open'), color: 'var(--rd-info)' },
  ]
}
