/*
 * Shows a dialog with the meetings that one dashboard number counts. The choice and the time zone
 * go to getCountedMeetings through a counting store, which the component subscribes to and draws
 * as waiting rows, a retry hint or the list. Names come from the member directory, and days and
 * times are written for the viewer.
 */
import '#client/dashboards/work/dashboard.css'
import { useMemo, useSyncExternalStore } from 'react'
import { Link } from 'react-router'
import { createCounting } from '#client/core/data/createCounting.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useClock } from '#client/core/text/clock.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useDayLabel } from '#client/core/text/useDayLabel.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useTimeZone } from '#client/core/text/useTimeZone.ts'
import { useText } from '#client/dashboards/work/copy.ts'
import { getCountedMeetings } from '#client/dashboards/work/data.ts'
import { UnreadHint } from '#client/ui/frame/UnreadHint.tsx'
import { Dialog, DialogContent, DialogHeader, DialogTitle } from '#client/ui/kit/Dialog.tsx'
import { WaitingRows } from '#client/ui/loaders/WaitingRows.tsx'
import { findProfiles, personName } from '#client/ui/people/personProfile.ts'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import { sayDuration } from '#common/core/text/durations.ts'
import { joinFacts } from '#common/core/text/joinFacts.ts'
import type { MeetingChoice } from '#common/meetings/meetingFigures.ts'

interface CountedMeetingsProps {
  title: string
  /**
   * A dependency of the memo that creates the counting, so it has to keep its identity between
   * renders; a fresh object each time would start a new counting each time.
   */
  choice: MeetingChoice
  onClose: () => void
}

/** The meetings behind a number. One opens only to its own people. */
export default function CountedMeetings({ title, choice, onClose }: CountedMeetingsProps) {
  const t = useText()
  const timeZone = useTimeZone()
  const dayLabel = useDayLabel()
  const { language } = useLanguage()
  const { formatDate, dayOf } = useDates()
  const today = useClock(() => dayOf(Date.now()))
  const { everybody } = useMemberDirectory()
  // The store lives as long as the time zone and the choice stay the same. The two entity names
  // tell it which records the count rests on, and isFresh is handed on to the server function as
  // __fresh.
  const counting = useMemo(
    () =>
      createCounting(
        isFresh => getCountedMeetings({ timeZone, ...choice, __fresh: isFresh }),
        ['Meeting', 'MeetingParticipant'],
      ),
    [timeZone, choice],
  )
  // An error is shown only while nothing has been counted; once there is a result, the list stays
  // in view. The total may exceed the list: with 50 meetings listed of 120, the closing line names
  // both numbers.
  const { counted, error } = useSyncExternalStore(counting.subscribe, counting.getSnapshot)
  // Relies on findProfiles giving an entry for the one address it is asked about, also when the
  // directory does not have that person.
  const nameOf = (email: string) => personName(findProfiles(everybody, [email])[0]!)
  return (
    <Dialog open onOpenChange={onClose}>
      <DialogContent aria-describedby={undefined}>
        <DialogHeader>
          <DialogTitle>{title}</DialogTitle>
        </DialogHeader>
        {!counted && (error ? <UnreadHint onRetry={counting.reload} /> : <WaitingRows className="h-row" />)}
        {counted?.total === 0 && <p>{t('No meetings')}</p>}
        <ul className="dash-meetings">
          {counted?.meetings.map(({ id, title: name, organizer, start_at, minutes, person }) => {
            const when = `${dayLabel(dayOf(start_at), today)} ${formatDate(start_at, { timeStyle: 'short' })}`
            const line = (
              <>
                <bdi>{name ?? t('A meeting of {0}', nameOf(organizer))}</bdi>
                <small>{joinFacts([person && nameOf(person), when, sayDuration(minutes, language)])}</small>
              </>
            )
            // The key joins meeting and person, so one meeting listed for two people gives two
            // distinct rows. A row whose title is undefined names the organizer and stays plain
            // text; the others link to the meeting and close the dialog when followed.
            return (
              <li key={id + (person ?? '')}>
                {name === undefined ? (
                  <span>{line}</span>
                ) : (
                  <Link to={createPageUrl('Meet', { meeting: id, details: '1' })} onClick={onClose}>
                    {line}
                  </Link>
                )}
              </li>
            )
          })}
        </ul>
        {!!counted && counted.total > counted.meetings.length && (
          <p>{t('These are the first {0} of {1}.', counted.meetings.length, counted.total)}</p>
        )}
      </DialogContent>
    </Dialog>
  )
}
