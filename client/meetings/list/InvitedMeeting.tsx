import { useText } from '#client/meetings/copy.ts'
import { MeetingRow } from '#client/meetings/list/MeetingRow.tsx'
import { useMeetingAttendance } from '#client/meetings/shared/useMeetingAttendance.ts'
import type { Invitation } from '#client/meetings/useMeetings.ts'
import { RiridaMailOpen } from '#client/ui/icons/RiridaMailOpen.ts'
import { Button } from '#client/ui/kit/Button.tsx'

interface InvitedMeetingProps extends Invitation {
  isChosen?: boolean
  onOpen: () => void
}

/** An invitation, with its answer as long as that is missing. */
export function InvitedMeeting({ meeting, participant, isChosen, onOpen }: InvitedMeetingProps) {
  const t = useText()
  const { busy, answer } = useMeetingAttendance(meeting)
  const isAnswered = participant.status !== 'INVITED'
  return (
    <MeetingRow
      meeting={meeting}
      icon={RiridaMailOpen}
      tone={isAnswered ? 'neutral' : 'primary'}
      note={!isAnswered && meeting.organizer_name && t('From {0}', meeting.organizer_name)}
      detail={isAnswered ? t('Declined') : undefined}
      isChosen={isChosen}
      onOpen={onOpen}
    >
      <Button
        size="sm"
        variant="secondary"
        aria-label={t('Accept: {0}', meeting.title)}
        disabled={!!busy}
        onClick={() => void answer('ACCEPTED')}
      >
        {t('Accept')}
      </Button>
      {!isAnswered && (
        <Button
          size="sm"
          variant="ghost"
          aria-label={t('Decline: {0}', meeting.title)}
          disabled={!!busy}
          onClick={() => void answer('DECLINED')}
        >
          {t('Decline')}
        </Button>
      )}
    </MeetingRow>
  )
}
