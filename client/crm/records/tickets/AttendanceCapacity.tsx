/*
 * Asks the server for the attendance figures of a span of days and lists one person per row, with
 * planned time, attended time and presence. Each row of the answer gets a name and a mark for
 * whether the person belongs to the record, then the rows are sorted and cut to the first eight
 * until the button is pressed. The request is built from the period without naming it as something
 * to watch. ServiceEffortPanel therefore gives the component a key made of the period, and another
 * period mounts it afresh with its own request and a short list again.
 */
import { useState } from 'react'
import { wellbeingApi } from '#client/attendance/shared/wellbeingApi.ts'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { isRefusedAccess } from '#client/core/http/requestErrors.ts'
import { useRecordWords } from '#client/crm/records/shared/useRecordWords.ts'
import { useText } from '#client/crm/records/tickets/copy.ts'
import { useHours } from '#client/crm/records/tickets/useHours.ts'
import type { Period } from '#client/crm/records/tickets/useServiceEffort.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { WaitingRows } from '#client/ui/loaders/WaitingRows.tsx'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import { addDays } from '#common/core/days.ts'
import type { RecordOf } from '#common/core/records.ts'

/** So many show at first. */
const SHOWN = 8

/**
 * Keyed by the availability of a row; a row without one reads "Not recorded" instead. The values
 * are keys of copy.ts, so a change of wording has to be made in both places.
 */
const presenceLabels = {
  AVAILABLE: 'Available',
  BUSY: 'Busy',
  AWAY: 'Away',
  UNAVAILABLE: 'Unavailable',
} as const

/** What was planned and worked in a period by those whose hours the person may know: the people of the record first. */
export function AttendanceCapacity({ record, period }: { record: RecordOf<'CrmRecord'>; period: Period }) {
  const t = useText()
  const hours = useHours()
  const { person } = useRecordWords()
  const { teams } = useMemberDirectory()
  const [isWhole, setIsWhole] = useState(false)
  // The last day counts in full, so the request ends at midnight after it. From the 1st to the 3rd
  // asks from midnight on the 1st to midnight on the 4th in UTC, which is three whole days.
  const { answer, error, isLoading, reload } = useAnswer(() =>
    wellbeingApi.getAttendanceCapacity({
      from: `${period.from}T00:00:00.000Z`,
      to: `${addDays(period.to, 1)}T00:00:00.000Z`,
    }),
  )
  // Somebody may be in here twice, as owner and as team member, which does no harm because the
  // list is only searched. Without editors or a known team those parts add nothing.
  const own = [
    record.owner_email,
    ...(record.editor_emails ?? []),
    ...(teams.find(({ id }) => id === record.team_id)?.member_emails ?? []),
  ]
  // True counts as 1 and false as 0, so one of the record's own people against a stranger gives 0
  // - 1 = -1 and comes first. Two of the same sort give 0, and the name decides. Until there is an
  // answer the list is empty.
  const rows = (answer ?? [])
    .map(each => ({ ...each, name: person(each.email).name, isOwn: own.includes(each.email) }))
    .toSorted((one, other) => Number(other.isOwn) - Number(one.isOwn) || one.name.localeCompare(other.name))
  // Whoever takes no part in attendance has none to see.
  if (isRefusedAccess(error)) return null
  // The button needs more rows than are shown: with 8 there is none, with 9 it appears and reveals
  // the ninth.
  return (
    <section className="grid gap-xs">
      <h3 className="font-medium">{t('Permitted attendance capacity')}</h3>
      {isLoading && <WaitingRows className="min-h-row" />}
      <ErrorNotice error={error} onRetry={reload} />
      <ul>
        {(isWhole ? rows : rows.slice(0, SHOWN)).map(
          ({ email, name, scheduledSeconds, attendedSeconds, availability }) => (
            <li key={email} className="flex min-h-row flex-wrap items-center gap-x-md py-xs">
              <bdi className="min-w-0 grow basis-[180px] truncate">{name}</bdi>
              <span className="flex flex-wrap gap-x-md text-muted">
                <span>
                  {t('Scheduled shifts')}: {hours(scheduledSeconds)}
                </span>
                <span>
                  {t('Recorded attendance')}: {hours(attendedSeconds)}
                </span>
                <span className="text-text">{availability ? t(presenceLabels[availability]) : t('Not recorded')}</span>
              </span>
            </li>
          ),
        )}
      </ul>
      {!isWhole && rows.length > SHOWN && (
        <Button size="sm" variant="ghost" className="justify-self-start" onClick={() => setIsWhole(true)}>
          {t('Show more')}
        </Button>
      )}
    </section>
  )
}
