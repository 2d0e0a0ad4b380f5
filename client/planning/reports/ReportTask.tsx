/*
 * Shows one task of a report as a link with its status, title and number, and starts preloading
 * the task view when the pointer enters.
 */
import { Link } from 'react-router'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/planning/copy.ts'
import { preloadTaskDetail, taskAddress } from '#client/tasks/shared/openTask.ts'
import { StatusProgressCircle } from '#client/ui/status/StatusProgressCircle.tsx'
import { formatNumber } from '#common/core/text/numbers.ts'
import { findStatusOption, type StatusRecord } from '#common/tasks/statusVocabulary.ts'

interface ReportTaskProps {
  task: { id: string; title: string; task_number?: number; task_code?: string; status: string }
  statuses: readonly StatusRecord[]
}

/** A task behind a figure. It opens over the report. */
export function ReportTask({ task, statuses }: ReportTaskProps) {
  const t = useText()
  const { language } = useLanguage()
  const { id, title, task_number, task_code } = task
  // An empty title marks a task that the reader cannot see, so it gets no link.
  if (!title) return <span className="text-muted">{t('Deleted or restricted task')}</span>
  // The code wins over the number. Grouping is off because this is a name and not an amount: 1234
  // becomes #1234, not #1,234.
  const number = task_code ?? (task_number && `#${formatNumber(task_number, language, { useGrouping: false })}`)
  return (
    <Link to={taskAddress(id)} className="report-task" onPointerEnter={preloadTaskDetail}>
      <StatusProgressCircle status={findStatusOption(statuses, task)} />
      <span>
        <bdi>{title}</bdi> {number && <small dir="ltr">{number}</small>}
      </span>
    </Link>
  )
}
