import { useText } from '#client/meetings/copy.ts'
import { MeetingRow } from '#client/meetings/list/MeetingRow.tsx'
import { useMeetingActions } from '#client/meetings/shared/useMeetingActions.ts'
import { RiridaCamera } from '#client/ui/icons/RiridaCamera.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import type { RecordOf } from '#common/core/records.ts'

interface LiveMeetingProps {
  meeting: RecordOf<'Meeting'>
  answered?: string
  onOpen: () => void
}

/** A meeting in which people are right now. */
export function LiveMeeting({ meeting, answered, onOpen }: LiveMeetingProps) {
  const t = useText()
  const { busy, isOrganizer, isInside, canJoin, join, end } = useMeetingActions(meeting, answered)
  return (
    <MeetingRow meeting={meeting} icon={RiridaCamera} tone="live" detail={t('Live now')} onOpen={onOpen}>
      {canJoin && (
        <Button size="sm" variant="secondary" busy={busy === 'join'} onClick={() => void join()}>
          {isInside ? t('Back to the call') : t('Join meeting')}
        </Button>
      )}
      {isOrganizer && (
        <Button size="sm" variant="ghost" busy={busy === 'end'} onClick={() => void end()}>
          {t('End for everyone')}
        </Button>
      )}
    </MeetingRow>
  )
}
