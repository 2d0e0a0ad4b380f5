import { enterCall } from '#client/calls/shared/startCall.ts'
import { textIn } from '#client/meetings/copy.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import type { RecordOf } from '#common/core/records.ts'
import { hasTakenPlace, isMeetingClosed } from '#common/meetings/isMeetingOver.ts'

type Meeting = RecordOf<'Meeting'>

const isOrganizer = ({ organizer_email }: Meeting, email?: string) => organizer_email === email?.toLowerCase()

/**
 * Whoever has not accepted is not expected there. Links, and what begins at once, are open to all who know of them. What was
 * ended for everybody only its organizer begins again.
 */
export const mayJoin = (meeting: Meeting, email?: string, answered?: string) =>
  isOrganizer(meeting, email) ||
  (!isMeetingClosed(meeting) && (meeting.create_mode !== 'LATER' || answered === 'ACCEPTED'))

/** Goes into the call of a meeting, or begins it, after a look at oneself. */
export async function joinMeeting(meeting: Meeting, email?: string, answered?: string) {
  const t = textIn()
  if (!mayJoin(meeting, email, answered))
    return toast({
      variant: 'info',
      title: !isMeetingClosed(meeting)
        ? t('Accept the invitation before joining.')
        : hasTakenPlace(meeting)
          ? t('This meeting was ended.')
          : t('This meeting opens at its time.'),
    })
  await enterCall({
    scopeType: 'MEETING',
    scopeId: meeting.id,
    label: meeting.title,
    isVideo: true,
    invitees: [],
    sending: { microphone: !meeting.settings?.mute_on_entry || isOrganizer(meeting, email) },
  })
}
