import { useCallback, useState } from 'react'
import { useDates } from '#client/core/text/useDates.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { removeTimeEntry } from '#client/time/data.ts'
import { useText } from '#client/time/timesheet/copy.ts'
import { TaskOfTime } from '#client/time/timesheet/TaskRows.tsx'
import { useTimesheetEntries } from '#client/time/timesheet/useTimesheet.ts'
import type { WorkedTaskNames } from '#client/time/timesheet/useWorkedTasks.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { useRemovalConfirmation } from '#client/ui/feedback/useRemovalConfirmation.ts'
import { RiridaClock } from '#client/ui/icons/RiridaClock.ts'
import { RiridaPencil } from '#client/ui/icons/RiridaPencil.ts'
import { RiridaTimesheets } from '#client/ui/icons/RiridaTimesheets.ts'
import { RiridaTrash } from '#client/ui/icons/RiridaTrash.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { classNames } from '#client/ui/kit/classNames.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import { LongList } from '#client/ui/table/LongList.tsx'
import { formatTrackedDuration } from '#common/core/text/durations.ts'
import { formatPayout } from '#common/time/taskPay.ts'
import type { TimesheetEntry, TimesheetSearch } from '#common/time/timesheet.ts'

interface EntryRowsProps {
  workspaceId: string
  search: TimesheetSearch
  /** With places, pay and notes. */
  isFull: boolean
  /** The person sees the time of everybody. */
  isWhole: boolean
  /** Missing if there is no more to see of an entry than its row shows. */
  onOpen?: (entry: TimesheetEntry) => void
  personOf: (email: string) => string
  names: WorkedTaskNames
}

/** Each time that somebody has worked in a period, the newest first. */
export function EntryRows({ workspaceId, search, ...look }: EntryRowsProps) {
  const t = useText()
  const { answer, error, reload, loadMore } = useTimesheetEntries(workspaceId, search)
  const { isFull, isWhole, onOpen, personOf, names } = look
  const draw = useCallback(
    (entry: TimesheetEntry) => (
      <EntryRow key={entry.id} entry={entry} {...{ isFull, isWhole, onOpen, personOf, names }} onRemoved={reload} />
    ),
    [isFull, isWhole, onOpen, personOf, names, reload],
  )
  if (!answer) return <UnreadRecords error={(error as Error | undefined) ?? null} reload={reload} />
  if (!answer.entries.length)
    return (
      <AppEmptyState
        icon={RiridaTimesheets}
        title={t('No time logged in this period')}
        description={t('Start a timer on a task, or log the time that you have worked.')}
      />
    )
  return (
    <LongList rows={answer.entries} rowHeight="48px" onNearEnd={answer.next ? () => void loadMore() : undefined}>
      {draw}
    </LongList>
  )
}

interface EntryRowProps extends Pick<EntryRowsProps, 'isFull' | 'isWhole' | 'onOpen' | 'personOf' | 'names'> {
  entry: TimesheetEntry
  onRemoved: () => void
}

function EntryRow({ entry, isFull, isWhole, onOpen, personOf, names, onRemoved }: EntryRowProps) {
  const t = useText()
  const { language } = useLanguage()
  const { formatDate } = useDates()
  const { confirmRemoval } = useRemovalConfirmation()
  const [isGone, setIsGone] = useState(false)
  const { id, start_at, task, user_email, duration_seconds, is_billable, payout, note, source, isRemovable } = entry
  const duration = formatTrackedDuration(duration_seconds, language)
  const [Icon, way] = source === 'timer' ? [RiridaClock, t('Counted by the timer')] : [RiridaPencil, t('Added by hand')]

  const time = { hour: '2-digit', minute: '2-digit', hourCycle: 'h23' } as const
  const moment = formatDate(start_at, { month: 'short', day: 'numeric', ...time })

  async function remove() {
    if (!(await confirmRemoval(duration, `${names.titleOf(task)} · ${moment}`))) return
    setIsGone(true)
    const isDone = await attempt(() => removeTimeEntry({ entry_id: id }), { failed: t('The time was not removed.') })
    if (isDone) onRemoved()
    else setIsGone(false)
  }
  if (isGone) return null
  return (
    <div className={classNames('timesheet-row', isFull ? 'timesheet-row--entry' : 'timesheet-row--brief')}>
      <span className="timesheet-when">
        <Icon size={16} aria-hidden />
        <span className="sr-only">{way}</span>
        {isFull && onOpen ? (
          <button type="button" className="hover:underline" onClick={() => onOpen(entry)}>
            {moment}
          </button>
        ) : (
          moment
        )}
      </span>
      <span className="timesheet-what">
        <TaskOfTime task={task} names={names} />
        {isFull && !task.isClosedToMe ? (
          <small className="truncate">
            <bdi>{names.spaceOf(task)}</bdi> / <bdi>{names.listOf(task)}</bdi>
          </small>
        ) : (
          note && (
            <small dir="auto" className="truncate">
              {note}
            </small>
          )
        )}
      </span>
      <bdi className="timesheet-people truncate">{isWhole && personOf(user_email)}</bdi>
      <span>{duration}</span>
      {isFull && (
        <>
          <span className="timesheet-what">
            <span>{t(is_billable ? 'Billable' : 'Not billable')}</span>
            {payout && <small>{formatPayout(payout, language)}</small>}
          </span>
          <span dir="auto" title={note ?? undefined} className="timesheet-note truncate">
            {note || '-'}
          </span>
        </>
      )}
      {isRemovable ? (
        <RiridaIconButton label={t('Remove {0}', duration)} onClick={() => void remove()}>
          <RiridaTrash size={16} />
        </RiridaIconButton>
      ) : (
        <span />
      )}
    </div>
  )
}
