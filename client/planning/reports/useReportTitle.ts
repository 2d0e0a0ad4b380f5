/*
 * Names a report of tasks by its status, and one of planned work by its picked signals and chart
 * label, joined with dots.
 */
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { pickedSignals } from '#client/planning/reports/pickedSignals.ts'
import type { ReportQuestion } from '#client/planning/reports/reportAddress.ts'
import { useReportStatuses } from '#client/planning/reports/useReportStatuses.ts'
import { planningLabelFor } from '#common/planning/planningLabels.ts'

/** What a report is called by what it asks, until somebody names it. */
export function useReportTitle({ isPlanning, status, query }: ReportQuestion) {
  const say = planningLabelFor(useLanguage().language)
  const statuses = new Map(useReportStatuses())
  if (!isPlanning) return statuses.get(status)!
  const limits = [...pickedSignals(query).map(say), query.chart_label].filter(Boolean)
  // With neither signals nor a chart label the joined text is "", so the view gives the name.
  return limits.join(' · ') || say(query.view ?? 'health')
}
