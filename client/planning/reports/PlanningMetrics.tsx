/*
 * Shows the headline figures of a planning view as one list: first the sums that belong to the
 * view, then a count for each of its signals. The counts double as switches that put a signal into
 * the query or take it out again. Figures come ready from the report; only the capacity is fetched
 * here, and only the workload view shows it. The signed duration at the end is shared with the
 * task table.
 */
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/planning/copy.ts'
import { type Metric, MetricList } from '#client/planning/reports/MetricList.tsx'
import { pickedSignals, withoutSignal, withSignal } from '#client/planning/reports/pickedSignals.ts'
import { planningViews } from '#client/planning/reports/planningViews.ts'
import { useReportWords } from '#client/planning/reports/useReportWords.ts'
import { useWorkCapacity } from '#client/planning/shared/useWorkCapacity.ts'
import { formatNumber } from '#common/core/text/numbers.ts'
import { planningLabelFor } from '#common/planning/planningLabels.ts'
import type { PlanningQuery, PlanningView } from '#common/planning/planningQuery.ts'
import type { PlanningReport } from '#common/planning/planningReport.ts'

interface PlanningMetricsProps {
  report: PlanningReport
  query: PlanningQuery
  ask: (patch: PlanningQuery) => void
  /** The same, and shows the tasks that are asked for. */
  choose: (patch: PlanningQuery) => void
}

/**
 * Signals that are marked as a risk, though only while their count is above zero.
 */
const risks = ['overdue', 'at_risk', 'blocked', 'late', 'over_estimate']

/** The sums of a view, and how many tasks are in which state. */
export function PlanningMetrics({ report, query, ask, choose }: PlanningMetricsProps) {
  const t = useText()
  const { language } = useLanguage()
  const { days, length, percent } = useReportWords()
  const say = planningLabelFor(language)
  const { view = 'health' } = query
  const { figures, signals, full_time_scope } = report
  // The hook has to run in every view to keep the order of hooks, so the other views pass an empty
  // query. Until there is an answer the list is empty.
  const capacity = Object.values(useWorkCapacity(view === 'workload' ? query : {}) ?? {})
  // Capacities come in hours while length takes minutes: 30 and 40 hours go in as 1800 and 2400.
  // Without capacities min and max yield infinities, which is harmless only because the workload
  // entry checks capacity.length before it uses them.
  const [least, most] = [Math.min(...capacity), Math.max(...capacity)].map(hours => length(hours * 60))

  // Views without an entry, such as health, show their signal counts alone.
  const sums: Partial<Record<PlanningView, Metric[]>> = {
    time: [
      { key: 'seconds', label: t('Time logged'), value: length(figures.seconds / 60) },
      { key: 'spent', label: t('Time spent'), value: length(figures.spentSeconds / 60) },
    ],
    workload: [
      { key: 'allocated', label: t('Work in this period'), value: length(figures.allocated) },
      // Where nobody has said when people work, there is nothing to hold their work against.
      ...(capacity.length
        ? [
            {
              key: 'capacity',
              label: t('Capacity of each person'),
              value: least === most ? least! : `${least} – ${most}`,
            },
          ]
        : []),
    ],
    progress: [
      { key: 'progress', label: t('Average progress'), value: percent(figures.progress) },
      { key: 'expected', label: t('Expected by today'), value: percent(figures.expected) },
    ],
    accuracy: [
      {
        key: 'error',
        label: t('Usual difference from the estimate'),
        value: figures.errorMinutes === null ? '' : signedDuration(figures.errorMinutes, length),
      },
    ],
    delivery: [
      { key: 'delay', label: t('Usual delay'), value: days(figures.delay) },
      { key: 'slip', label: t('Usual slip from the first plan'), value: days(figures.slip) },
    ],
  }
  const counts = planningViews[view].signals.map((signal): Metric => {
    const isChosen = pickedSignals(query).includes(signal)
    return {
      key: signal,
      label: say(signal),
      value: formatNumber(signals[signal] ?? 0, language),
      isRisk: risks.includes(signal) && !!signals[signal],
      isChosen,
      // Dropping a signal goes through ask, which changes the query and no more. Adding one goes
      // through choose, which also brings up the tasks behind the number.
      onSelect: () => (isChosen ? ask(withoutSignal(query, signal)) : choose(withSignal(query, signal))),
    }
  })
  const items = [...(sums[view] ?? []), ...counts]
  return (
    <>
      {items.length > 0 && <MetricList items={items} />}
      {view === 'accuracy' && !full_time_scope && (
        <p className="report-note">
          {t('You do not see all the hours of this work, so nothing is said about its estimates.')}
        </p>
      )}
    </>
  )
}

/** "+ 2 hours" took longer than was said. */
export const signedDuration = (minutes: number, say: (minutes: number) => string) =>
  minutes === 0 ? say(0) : `${minutes > 0 ? '+' : '−'} ${say(Math.abs(minutes))}`
