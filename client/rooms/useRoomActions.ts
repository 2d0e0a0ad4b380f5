import { useMemo } from 'react'
import { useText } from '#client/rooms/copy.ts'
import { archiveRoom, inviteToRoom, joinRoom, leaveRoom, requestRoomAccess, restoreRoom } from '#client/rooms/data.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { useAppDialogs } from '#client/ui/kit/useAppDialogs.ts'
import type { RecordOf } from '#common/core/records.ts'

type Room = RecordOf<'Room'>

/** What people do with a room. Each says how it has ended, and answers whether it has worked. */
export function useRoomActions() {
  const t = useText()
  const { confirm, prompt } = useAppDialogs()
  return useMemo(() => {
    const failed = t('That did not work')
    async function invite(room: Room, typed = ''): Promise<boolean> {
      const answer = await prompt({
        title: t('Invite to room'),
        description: t('Separate emails with spaces or commas.'),
        placeholder: 'ada@example.com',
        defaultValue: typed,
        inputDir: 'ltr',
        confirmLabel: t('Invite'),
        cancelLabel: t('Cancel'),
      })
      const emails = (answer || '').split(/[\s,،]+/).filter(Boolean)
      if (!answer || !emails.length) return false
      const save = () => inviteToRoom({ roomId: room.id, emails })
      // One wrong address among many is put right where it stands.
      return (await attempt(save, { failed, done: t('Invitation saved') })) || invite(room, answer)
    }
    return {
      invite,
      join: ({ id: roomId }: Room) => attempt(() => joinRoom({ roomId }), { failed, done: t('Joined room') }),
      requestAccess: ({ id: roomId }: Room) =>
        attempt(() => requestRoomAccess({ roomId }), { failed, done: t('Access requested') }),

      leave: async ({ id: roomId }: Room) => {
        const isSure = await confirm({
          title: t('Leave room?'),
          description: t('Your membership in this room will be turned off.'),
          confirmLabel: t('Leave room'),
          cancelLabel: t('Cancel'),
          destructive: true,
        })
        return isSure && attempt(() => leaveRoom({ roomId }), { failed, done: t('Left room') })
      },
      archive: async ({ id: roomId }: Room) => {
        const isSure = await confirm({
          title: t('Archive room?'),
          description: t('This removes the room from active lists.'),
          confirmLabel: t('Archive'),
          cancelLabel: t('Cancel'),
          destructive: true,
        })
        return isSure && attempt(() => archiveRoom({ roomId }), { failed, done: t('Room archived') })
      },
      restore: ({ id: roomId }: Room) =>
        attempt(() => restoreRoom({ roomId }), { failed, done: t('The room is open again') }),
    }
  }, [t, confirm, prompt])
}
