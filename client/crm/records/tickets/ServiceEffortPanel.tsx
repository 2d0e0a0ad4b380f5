/*
 * Shows the time spent on the tasks of a record in a period, with a part that opens for the single
 * entries, the choice of period and the attendance of people. The period in force lives in the
 * panel: it drives useServiceEffort and is handed to AttendanceCapacity. PeriodForm keeps the days
 * being typed to itself and passes them up on submit, so half-finished dates start no request. The
 * sums are fetched while the details are closed too, because they decide whether the block has
 * anything to show.
 */
import { type SubmitEvent, useState } from 'react'
import { Link } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { CrmTime } from '#client/crm/foundation/shared/CrmValue.tsx'
import { RecordBlock } from '#client/crm/records/shared/RecordBlock.tsx'
import type { RecordSectionProps } from '#client/crm/records/shared/RecordSection.ts'
import { AttendanceCapacity } from '#client/crm/records/tickets/AttendanceCapacity.tsx'
import { useText } from '#client/crm/records/tickets/copy.ts'
import { useHours } from '#client/crm/records/tickets/useHours.ts'
import { type Period, useServiceEffort } from '#client/crm/records/tickets/useServiceEffort.ts'
import { DayField } from '#client/ui/editors/DayField.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { WaitingRows } from '#client/ui/loaders/WaitingRows.tsx'
import { MOST_CAPACITY_DAYS } from '#common/attendance/records.ts'
import { addDays, daysBetween, utcDayOf } from '#common/core/days.ts'

/** Today and the 29 days before it, as the clocks of UTC have them. */
function lastDays(): Period {
  // An ISO string is in UTC, so near midnight this can be another day than the one on the person's
  // own clock. The days sent for attendance are cut at UTC midnight as well.
  const to = utcDayOf(new Date().toISOString())
  // Both ends count, hence 29 and not 30: if today is the 30th, the period runs from the 1st to
  // the 30th, which is 30 days.
  return { from: addDays(to, -29), to }
}

/** What the person has worked on the tasks of a record, and on request how much time they and their people have. */
export default function ServiceEffortPanel({ record }: RecordSectionProps) {
  const t = useText()
  const hours = useHours()
  const [isOpen, setIsOpen] = useState(false)
  // The function itself is passed, not its result, so it runs for the first render only and the
  // period doesn't move if midnight passes while the page is open.
  const [period, setPeriod] = useState(lastDays)
  const { answer, error, reload } = useServiceEffort(record.id, period)
  // A closed panel with no time on it shows just its title and button. Zero seconds and a missing
  // answer both count as nothing, while an error fills the block even when closed, so that it can
  // be seen and tried again.
  const isFilled = isOpen || !!error || !!answer?.seconds
  // The sums stand whenever there is an answer, the entries only once the details are open. A
  // period that is too long leaves out AttendanceCapacity alone, so its request is not made, while
  // the sums and entries still follow that period.
  return (
    <RecordBlock
      title={t('Service effort and capacity')}
      isWaiting={!answer && !error}
      actions={
        <Button size="sm" variant="ghost" aria-expanded={isOpen} onClick={() => setIsOpen(!isOpen)}>
          {t('Details')}
        </Button>
      }
    >
      {isFilled && (
        <div className="grid gap-md">
          {isOpen && (
            <>
              <p className="text-muted">
                {t(
                  'Time comes from the original Timesheet. Only explicitly billable entries count as billable; this view does not calculate invoice amounts.',
                )}
              </p>
              <PeriodForm period={period} onChange={setPeriod} />
            </>
          )}
          <ErrorNotice error={error} onRetry={reload} />
          {answer && (
            <dl className="flex flex-wrap gap-x-xl gap-y-xs">
              <Sum name={t('My connected Task effort')}>{hours(answer.seconds)}</Sum>
              <Sum name={t('Billable')}>{hours(answer.billableSeconds)}</Sum>
            </dl>
          )}
          {isOpen && !answer && !error && <WaitingRows className="min-h-row" />}
          {isOpen && answer && (
            <ul>
              {answer.entries.map(({ id, task_title, start_at, seconds, is_billable }) => (
                <li key={id} className="flex min-h-row flex-wrap items-center gap-x-md py-xs">
                  <bdi className="min-w-0 grow basis-[180px] truncate">{task_title}</bdi>
                  <span className="flex flex-wrap gap-x-md text-muted">
                    <span className="text-text">{hours(seconds)}</span>
                    <span>{is_billable ? t('Billable') : t('Non-billable')}</span>
                    <CrmTime value={start_at} />
                  </span>
                </li>
              ))}
              {answer.hasMore && <li className="text-muted">{t('Earlier entries are in the Timesheet.')}</li>}
              {!answer.entries.length && (
                <li className="text-muted">{t('No permitted entries for connected Tasks in this period.')}</li>
              )}
            </ul>
          )}
          {isOpen && (
            <>
              {!isTooLong(period) && (
                <AttendanceCapacity key={JSON.stringify(period)} record={record} period={period} />
              )}
              <p className="text-muted">
                {t(
                  'Shifts and attendance do not establish uncommitted capacity or billable effort. Open the original app to record or correct time.',
                )}
              </p>
              <div className="flex flex-wrap gap-sm">
                <Button asChild size="sm" variant="outline">
                  <Link to={createPageUrl('Timesheet')}>{t('Open Timesheet')}</Link>
                </Button>
                <Button asChild size="sm" variant="outline">
                  <Link to={createPageUrl('Attendance')}>{t('Open Attendance')}</Link>
                </Button>
              </div>
            </>
          )}
        </div>
      )}
    </RecordBlock>
  )
}

/**
 * Sum and isTooLong are constants declared after the panel that uses them. That works because they
 * are read while rendering, when the whole module has already run; using them at the top level
 * further up would throw.
 */
const Sum = ({ name, children }: { name: string; children: string }) => (
  <div className="flex gap-sm">
    <dt className="text-muted">{name}</dt>
    <dd className="font-medium">{children}</dd>
  </div>
)

/** For the capacity of people. */
const isTooLong = ({ from, to }: Period) => daysBetween(from, to) >= MOST_CAPACITY_DAYS

/** The days count once somebody asks for them. */
function PeriodForm({ period, onChange }: { period: Period; onChange: (period: Period) => void }) {
  const t = useText()
  // The period is only the starting value. Closing the details unmounts the form, so days typed
  // but not submitted are lost, and opening it again starts from the period in force.
  const [{ from, to }, setTyped] = useState(period)
  function submit(event: SubmitEvent) {
    // Without this the browser would submit the form itself and load the page anew.
    event.preventDefault()
    onChange({ from, to })
  }
  // A start after the end pulls the end along: with the 3rd as the end, choosing the 5th as the
  // start makes both the 5th. Comparing the days as text works because year, month and day stand
  // in that order with fixed widths. The note about length looks at the typed days and so appears
  // before they are submitted, but it doesn't stop them from being submitted.
  return (
    <form onSubmit={submit} className="flex flex-wrap items-end gap-md">
      <DayField
        label={t('From date; Gregorian, UTC')}
        required
        value={from}
        onChange={from => setTyped({ from, to: from > to ? from : to })}
      />
      <DayField
        label={t('Through date; Gregorian, UTC')}
        required
        min={from}
        value={to}
        onChange={to => setTyped({ from, to })}
      />
      <Button variant="outline">{t('Show period')}</Button>
      {isTooLong({ from, to }) && (
        <output className="basis-full text-muted">
          {t('Attendance capacity shows for a year at most. Choose a shorter period to see it.')}
        </output>
      )}
    </form>
  )
}
