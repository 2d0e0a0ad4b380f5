import '#client/meetings/meetings.css'
import { useNavigate } from 'react-router'
import { useText } from '#client/meetings/copy.ts'
import { InvitedMeeting } from '#client/meetings/list/InvitedMeeting.tsx'
import { MeetingRow } from '#client/meetings/list/MeetingRow.tsx'
import { useMeetings } from '#client/meetings/useMeetings.ts'
import { RiridaCamera } from '#client/ui/icons/RiridaCamera.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { meetingLinkFromRecord } from '#common/meetings/meetingLinkFromRecord.ts'

/**
 * Somebody in no workspace has the meetings that they have called themselves, and those of people whom they are connected with.
 * They come in by the link. What colleagues of a workspace had invited them to went when they left it.
 */
export default function MeetingsOutside() {
  const t = useText()
  const navigate = useNavigate()
  const { invitations, upcoming } = useMeetings()
  const open = (meeting: RecordOf<'Meeting'>) => () => void navigate(meetingLinkFromRecord(meeting))
  if (!invitations.length && !upcoming.length) return null
  return (
    <section className="meetings-outside" aria-label={t('Upcoming meetings')}>
      <ul>
        {invitations.map(invitation => (
          <InvitedMeeting key={invitation.participant.id} {...invitation} onOpen={() => {}} />
        ))}
        {upcoming.map(meeting => (
          <MeetingRow key={meeting.id} meeting={meeting} icon={RiridaCamera} onOpen={open(meeting)}>
            <Button size="sm" variant="secondary" aria-label={t('Join: {0}', meeting.title)} onClick={open(meeting)}>
              {t('Join')}
            </Button>
          </MeetingRow>
        ))}
      </ul>
    </section>
  )
}
