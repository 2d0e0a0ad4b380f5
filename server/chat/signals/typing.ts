import { z } from 'zod'
import { CHAT_SIGNALS, type ChatSignals, type SignalPlace } from '#common/chat/signals.ts'
import { onOwn } from '#server/core/access.ts'
import type { Changing, Registry } from '#server/core/feature.ts'
import { id } from '#server/core/inputs.ts'

const separator = ' '
const roomOf = ({ channelId, threadId }: SignalPlace) => [channelId, threadId].join(separator)

/** Tells those who have a conversation open who is typing there. */
export function serveTyping({ message }: Pick<Registry<Record<never, never>>, 'message'>) {
  message(
    `${CHAT_SIGNALS} typing:watch`,
    {
      input: { workspaceId: id.optional(), channelId: id, threadId: z.string().max(100) },
      access: onOwn('ChatChannel', 'channelId', 'VIEW'),
    },
    (place, connection) => connection.enter(roomOf(place)),
  )
  message(
    `${CHAT_SIGNALS} typing:update`,
    { input: { typing: z.boolean() }, access: 'inside' },
    ({ typing }, { id: sessionId, email: userEmail, room = '', say }) => {
      const [channelId = '', threadId = ''] = room.split(separator)
      const change: Parameters<ChatSignals['typing:changed']>[0] = { channelId, threadId, userEmail, sessionId, typing }
      say('typing:changed', change)
    },
  )
}

/** For whoever keeps what somebody has seen: those who have written it hear how far that is. */
export const tellOfSight =
  (c: Pick<Changing, 'say' | 'caller'>, channelId: string, threadId = '') =>
  (from: number, to: number) => {
    const place = { channelId, threadId }
    const words: Parameters<ChatSignals['receipts:changed']>[0] = {
      ...place,
      userEmail: c.caller.email,
      from,
      to,
    }
    c.say({ channel: CHAT_SIGNALS, room: roomOf(place), event: 'receipts:changed', words })
  }
