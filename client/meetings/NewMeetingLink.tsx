import { MeetLinkNotice } from '#client/meetings/controls/MeetLinkNotice.tsx'
import { useMeetingActions } from '#client/meetings/shared/useMeetingActions.ts'
import type { RecordOf } from '#common/core/records.ts'

/** A link that was just made, to be handed on or used at once. */
export function NewMeetingLink({ meeting, onClose }: { meeting: RecordOf<'Meeting'>; onClose: () => void }) {
  const { busy, join, copyLink } = useMeetingActions(meeting)
  return (
    <MeetLinkNotice
      meeting={meeting}
      starting={busy === 'join'}
      onClose={onClose}
      onCopy={() => void copyLink()}
      onEnter={() => void join().then(onClose)}
    />
  )
}
