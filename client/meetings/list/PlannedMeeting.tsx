import { useMinute } from '#client/core/text/clock.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/meetings/copy.ts'
import { MeetFaces } from '#client/meetings/list/MeetFaces.tsx'
import { MeetingRow } from '#client/meetings/list/MeetingRow.tsx'
import { meetingRowStatus } from '#client/meetings/list/meetingRowStatus.ts'
import { useMeetingActions } from '#client/meetings/shared/useMeetingActions.ts'
import { RiridaCopy } from '#client/ui/icons/RiridaCopy.ts'
import { RiridaGraduation } from '#client/ui/icons/RiridaGraduation.ts'
import { RiridaPencil } from '#client/ui/icons/RiridaPencil.ts'
import { RiridaPlainCalendar } from '#client/ui/icons/RiridaPlainCalendar.ts'
import { RiridaPlainChat } from '#client/ui/icons/RiridaPlainChat.ts'
import { RiridaPlainMeet } from '#client/ui/icons/RiridaPlainMeet.ts'
import { RiridaPlainPeople } from '#client/ui/icons/RiridaPlainPeople.ts'
import { RiridaTrash } from '#client/ui/icons/RiridaTrash.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { Spinner } from '#client/ui/loaders/Spinner.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { sayShortly } from '#common/core/text/durations.ts'

/** So that people find a meeting again at a glance. */
const looks = [
  [RiridaPlainMeet, 'primary'],
  [RiridaPlainPeople, 'info'],
  [RiridaPlainCalendar, 'success'],
  [RiridaPlainChat, 'automation'],
  [RiridaGraduation, 'remote'],
] as const

interface PlannedMeetingProps {
  meeting: RecordOf<'Meeting'>
  /** Its place in the list. */
  index: number
  isLive: boolean
  /** What the person has answered. */
  answered?: string
  isChosen?: boolean
  onOpen: () => void
}

/** A meeting to come, with all that can be done about it. */
export function PlannedMeeting({ meeting, index, isLive, answered, isChosen, onOpen }: PlannedMeetingProps) {
  const t = useText()
  const { language } = useLanguage()
  const now = useMinute() * 60_000
  const { busy, isOrganizer, isInside, canJoin, canShare, join, copyLink, edit, remove } = useMeetingActions(
    meeting,
    answered,
  )
  const [icon, tone] = looks[index % looks.length]!
  const status = meetingRowStatus(meeting, isLive, now)
  const note = {
    live: () => t('Live now'),
    soon: () => (status.minutes ? t('In {0}', sayShortly(status.minutes, language)) : t('Starting now')),
    scheduled: () => undefined,
  }[status.tone]()
  const { title } = meeting
  const isStarting = isOrganizer && !isLive
  return (
    <MeetingRow meeting={meeting} icon={icon} tone={tone} note={note} isChosen={isChosen} onOpen={onOpen}>
      <span className="meeting-row-quiet">
        {canShare && (
          <RiridaIconButton
            label={t('Copy link: {0}', title)}
            onClick={() => void copyLink().then(isCopied => isCopied || onOpen())}
          >
            <RiridaCopy size={16} />
          </RiridaIconButton>
        )}
        {isOrganizer && meeting.create_mode === 'LATER' && (
          <RiridaIconButton label={t('Edit: {0}', title)} onClick={edit}>
            <RiridaPencil size={16} />
          </RiridaIconButton>
        )}
        {isOrganizer && (
          <RiridaIconButton
            label={t('Delete meeting: {0}', title)}
            disabled={busy === 'remove'}
            onClick={() => void remove()}
          >
            {busy === 'remove' ? <Spinner /> : <RiridaTrash size={16} />}
          </RiridaIconButton>
        )}
      </span>
      <MeetFaces meeting={meeting} />
      {canJoin && (
        <Button
          size="sm"
          variant="secondary"
          className="meeting-join"
          data-tone={status.tone}
          aria-label={isInside ? undefined : isStarting ? t('Start: {0}', title) : t('Join: {0}', title)}
          busy={busy === 'join'}
          onClick={() => void join()}
        >
          {isInside ? t('Back to the call') : isStarting ? t('Start') : t('Join')}
        </Button>
      )}
    </MeetingRow>
  )
}
