import { useCallback, useState } from 'react'
import { Link } from 'react-router'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { taskAddress } from '#client/tasks/shared/openTask.ts'
import { useText } from '#client/time/timesheet/copy.ts'
import { TaskPayDialog } from '#client/time/timesheet/TaskPayDialog.tsx'
import { useTimesheet } from '#client/time/timesheet/useTimesheet.ts'
import type { WorkedTaskNames } from '#client/time/timesheet/useWorkedTasks.ts'
import { RiridaPencil } from '#client/ui/icons/RiridaPencil.ts'
import { RiridaTimesheets } from '#client/ui/icons/RiridaTimesheets.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { Badge } from '#client/ui/kit/Badge.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import { LongList } from '#client/ui/table/LongList.tsx'
import { formatTrackedDuration } from '#common/core/text/durations.ts'
import { formatNumber } from '#common/core/text/numbers.ts'
import { formatMemberCount } from '#common/people/memberCount.ts'
import { formatPayout, isFreelanceTaskType, type Pay } from '#common/time/taskPay.ts'
import type { TimesheetSearch, TimesheetTask, WorkedTask } from '#common/time/timesheet.ts'

interface TaskRowsProps {
  sheet: ReturnType<typeof useTimesheet>
  names: WorkedTaskNames
  /** Only tasks of which nobody has said what they pay. */
  isUnpaid?: boolean
}

interface UnpaidTasksProps extends Pick<TaskRowsProps, 'names'> {
  workspaceId: string
  search: TimesheetSearch
}

export const UnpaidTasks = ({ workspaceId, search, names }: UnpaidTasksProps) => (
  <TaskRows sheet={useTimesheet(workspaceId, { ...search, isUnpaid: true })} names={names} isUnpaid />
)

/** The tasks on which people have worked in a period. */
export function TaskRows({ sheet, names, isUnpaid }: TaskRowsProps) {
  const t = useText()
  const [paying, setPaying] = useState<TimesheetTask>()
  const { answer, error, reload, loadMore } = sheet
  const isWhole = !!answer?.isWhole
  const draw = useCallback(
    (row: TimesheetTask) => (
      <TaskRow key={row.task.id} row={row} names={names} isWhole={isWhole} onPay={() => setPaying(row)} />
    ),
    [names, isWhole],
  )
  if (!answer) return <UnreadRecords error={(error as Error | undefined) ?? null} reload={reload} />
  if (!answer.tasks.length)
    return (
      <AppEmptyState
        icon={RiridaTimesheets}
        title={isUnpaid ? t('Every task has its pay') : t('No time logged in this period')}
        description={
          isUnpaid
            ? t('Here stand tasks of which nobody has said what they pay.')
            : t('Start a timer on a task, or log the time that you have worked.')
        }
      />
    )
  return (
    <>
      <LongList
        rows={answer.tasks}
        rowHeight="48px"
        onNearEnd={answer.tasks.length < answer.total ? () => void loadMore() : undefined}
      >
        {draw}
      </LongList>
      {paying && (
        <TaskPayDialog
          task={paying.task}
          name={names.titleOf(paying.task)}
          pay={paying.pay}
          onClose={() => setPaying(undefined)}
        />
      )}
    </>
  )
}

/** Leads to the task, if the person may open it. */
export function TaskOfTime({ task, names }: { task: WorkedTask; names: WorkedTaskNames }) {
  const title = <bdi className="truncate">{names.titleOf(task)}</bdi>
  if (!task.title) return <span className="timesheet-task text-muted">{title}</span>
  return (
    <Link to={taskAddress(task.id)} className="timesheet-task">
      {title}
    </Link>
  )
}

interface TaskRowProps {
  row: TimesheetTask
  names: WorkedTaskNames
  isWhole: boolean
  onPay: () => void
}

function TaskRow({ row: { task, seconds, people, payout, pay }, names, isWhole, onPay }: TaskRowProps) {
  const t = useText()
  const { language } = useLanguage()
  const number = task.task_number && ` · #${formatNumber(task.task_number, language, { useGrouping: false })}`
  return (
    <div className="timesheet-row timesheet-row--task">
      <span className="timesheet-what">
        <TaskOfTime task={task} names={names} />
        {!task.isClosedToMe && (
          <small className="truncate">
            <bdi>{names.spaceOf(task)}</bdi> / <bdi>{names.listOf(task)}</bdi>
            {number}
          </small>
        )}
      </span>
      <span className="timesheet-pay">
        {isWhole && <PayBadges pay={pay} isFreelance={isFreelanceTaskType(task.task_type)} />}
      </span>
      <span>{formatTrackedDuration(seconds, language)}</span>
      <span className="timesheet-people">{isWhole && formatMemberCount(people, language)}</span>
      <span className="timesheet-payout">{payout && formatPayout(payout, language)}</span>
      {isWhole ? (
        <RiridaIconButton label={t('Pay for {0}', names.titleOf(task))} onClick={onPay}>
          <RiridaPencil size={16} />
        </RiridaIconButton>
      ) : (
        <span />
      )}
    </div>
  )
}

function PayBadges({ pay, isFreelance }: { pay?: Pay; isFreelance: boolean }) {
  const t = useText()
  const { language } = useLanguage()
  if (!pay) return <Badge variant={isFreelance ? 'destructive' : 'outline'}>{t('Needs pay')}</Badge>
  const { hourly_rate, fixed_amount, currency } = pay
  return (
    <>
      {Number(hourly_rate) > 0 && (
        <Badge variant="secondary">{t('{0} / hour', formatPayout({ amount: hourly_rate, currency }, language))}</Badge>
      )}
      {Number(fixed_amount) > 0 && (
        <Badge variant="secondary">{t('Fixed {0}', formatPayout({ amount: fixed_amount, currency }, language))}</Badge>
      )}
    </>
  )
}
