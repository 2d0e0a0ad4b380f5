import { useRecord } from '#client/core/data/useRecord.ts'
import { useText } from '#client/meetings/copy.ts'
import { copyMeetingLink } from '#client/meetings/copyMeetingLink.tsx'
import { RiridaLink } from '#client/ui/icons/RiridaLink.ts'
import { Button } from '#client/ui/kit/Button.tsx'

/** Hands on the link of the meeting that somebody is in. */
export function MeetingLinkButton({ meetingId }: { meetingId: string }) {
  const t = useText()
  const { record: meeting } = useRecord('Meeting', meetingId)
  if (!meeting) return null
  return (
    <Button variant="ghost" onClick={() => void copyMeetingLink(meeting)}>
      <RiridaLink size={16} />
      {t('Copy link')}
    </Button>
  )
}
