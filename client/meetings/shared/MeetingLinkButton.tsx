import { useRecord } from '#client/core/data/useRecord.ts'
import { useText } from '#client/meetings/copy.ts'
import { copyMeetingLink } from '#client/meetings/copyMeetingLink.tsx'
import { RiridaLink } from '#client/ui/icons/RiridaLink.ts'
import { Button } from '#client/ui/kit/Button.tsx'

interface MeetingLinkButtonProps {
  meetingId: string
  /** Where it stands, if that is a window of its own: browsers let only the one in use write to the clipboard. */
  getPage?: () => Document | undefined
}

/** Hands on the link of the meeting that somebody is in. */
export function MeetingLinkButton({ meetingId, getPage }: MeetingLinkButtonProps) {
  const t = useText()
  const { record: meeting } = useRecord('Meeting', meetingId)
  if (!meeting) return null
  return (
    <Button variant="ghost" onClick={() => void copyMeetingLink(meeting, getPage?.())}>
      <RiridaLink size={16} />
      {t('Copy link')}
    </Button>
  )
}
