/*
 * Pairs the statuses of a work report with their translated names, in a fixed order;
 * useReportTitle makes a Map of the pairs to find one name.
 */
import { useText } from '#client/planning/copy.ts'
import type { WorkReportStatus } from '#common/planning/workReport.ts'

/** Which tasks a report can list, as people call them. */
export function useReportStatuses(): [WorkReportStatus, string][] {
  const t = useText()
  return [
    ['open', t('Open tasks')],
    ['on_time', t('Open, not overdue')],
    ['overdue', t('Overdue tasks')],
    ['today', t('Due today')],
    ['unscheduled', t('Without a due date')],
    ['high_priority', t('High or urgent')],
    ['completed', t('Completed tasks')],
    ['all', t('Everything, done or not')],
  ]
}
