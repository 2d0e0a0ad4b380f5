import { useCallback, useMemo } from 'react'
import { useText } from '#client/calendar/events/copy.ts'
import { type EventEntry, toneOf } from '#client/calendar/events/toEntry.ts'
import { useStatusWorkflows } from '#client/core/tasks/useStatusWorkflows.ts'
import { useCompany } from '#client/meetings/shared/useCompany.ts'
import { useMeetingAttendance } from '#client/meetings/shared/useMeetingAttendance.ts'
import type { EntryPart, HoursPart, Moving } from '#client/ui/calendar/CalendarEntry.ts'
import { Entry } from '#client/ui/calendar/Entry.tsx'
import { useClock } from '#client/ui/calendar/useClock.ts'
import { usePlaces } from '#client/ui/destination/usePlaces.ts'
import { RiridaCheck } from '#client/ui/icons/RiridaCheck.ts'
import { RiridaClose } from '#client/ui/icons/RiridaClose.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { StatusProgressCircle } from '#client/ui/status/StatusProgressCircle.tsx'
import type { CalendarEvent } from '#common/calendar/events/calendarEvents.ts'
import type { RecordOf } from '#common/core/records.ts'
import { meetingSeriesKey } from '#common/meetings/meetingSeriesKey.ts'
import type { InvitationAnswer } from '#common/meetings/records.ts'
import { createTaskStatusResolver } from '#common/tasks/taskStatusState.ts'

interface Drawing {
  /** What the person has answered to invitations, by the series. */
  answers: ReadonlyMap<string, InvitationAnswer | 'INVITED'>
  /** What ends until then is over. */
  lastEnd: string
  onOpen: (event: CalendarEvent) => void
}

/** Draws what stands in the calendar. It stays the same function until that looks different. */
export function useDrawEvent({ answers, lastEnd, onOpen }: Drawing) {
  const t = useText()
  const clock = useClock()
  const company = useCompany()
  const { lists } = usePlaces()
  const workflows = useStatusWorkflows()
  const statusOf = useMemo(() => createTaskStatusResolver(workflows), [workflows])
  const listNames = useMemo(() => new Map(lists.map(({ id, name }) => [id, name])), [lists])

  return useCallback(
    ({ event, draft, canMove, from, to }: EventEntry, part: EntryPart | HoursPart, moving?: Moving) => {
      const time = clock(from)
      const till = 'height' in part ? clock(to) : undefined
      if (draft)
        return (
          <Entry
            key="draft"
            isDraft
            title={draft.title || t('New event')}
            tone={draft.kind}
            time={time}
            till={till}
            part={part}
            canMove
            moving={moving}
          />
        )
      const { type, raw, location } = event
      const isPast = event.end_at <= lastEnd
      const isInvited = type === 'meeting' && !isPast && answers.get(meetingSeriesKey(raw)) === 'INVITED'
      // On other days and within the hours there is no room for an answer: it stands in the preview.
      const hasRoom = !('height' in part || part.isLine)

      function noteOf() {
        if (isInvited && raw.organizer_name) return t('Invitation from {0}', raw.organizer_name)
        if (type === 'meeting') return company(raw)
        if (type === 'task') return listNames.get(raw.list_id ?? '')
        return /^https?:/.test(location) ? undefined : location
      }

      return (
        <Entry
          key={event.sourceId}
          title={event.title}
          tone={toneOf(event)}
          mark={type === 'task' && <StatusProgressCircle status={statusOf(raw)} size={14} aria-hidden />}
          time={event.all_day ? undefined : time}
          till={till}
          note={noteOf()}
          part={part}
          isPast={isPast}
          isUnanswered={isInvited}
          canMove={canMove}
          moving={moving}
          onOpen={() => onOpen(event)}
        >
          {isInvited && hasRoom && <InvitationAnswers meeting={raw} />}
        </Entry>
      )
    },
    [t, clock, company, statusOf, listNames, answers, lastEnd, onOpen],
  )
}

function InvitationAnswers({ meeting }: { meeting: RecordOf<'Meeting'> }) {
  const t = useText()
  const { busy, answer } = useMeetingAttendance(meeting, 'INVITED')
  const { title } = meeting
  return (
    <>
      <RiridaIconButton label={t('Accept: {0}', title)} disabled={!!busy} onClick={() => void answer('ACCEPTED')}>
        <RiridaCheck size={14} />
      </RiridaIconButton>
      <RiridaIconButton label={t('Decline: {0}', title)} disabled={!!busy} onClick={() => void answer('DECLINED')}>
        <RiridaClose size={14} />
      </RiridaIconButton>
    </>
  )
}
