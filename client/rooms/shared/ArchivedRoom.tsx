import { useText } from '#client/rooms/copy.ts'
import { useIsModerator } from '#client/rooms/useIsModerator.ts'
import { useRoomActions } from '#client/rooms/useRoomActions.ts'
import { useRoomOf } from '#client/rooms/useRoomOf.ts'
import { RiridaArchive } from '#client/ui/icons/RiridaArchive.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import type { Conversation } from '#common/chat/functions.ts'

/** Stands where people would write in a room, with the way back for those who look after it. */
export default function ArchivedRoom({ channel }: { channel: Conversation }) {
  const t = useText()
  const room = useRoomOf(channel.id)
  const moderates = useIsModerator(room, true)
  const { restore } = useRoomActions()
  return (
    <Notice
      tone="neutral"
      icon={RiridaArchive}
      action={
        moderates &&
        room && (
          <Button variant="secondary" size="sm" onClick={() => void restore(room)}>
            {t('Bring room back')}
          </Button>
        )
      }
    >
      {t('This room is archived, and nobody writes here.')}
    </Notice>
  )
}
