import { getChatMessages } from '#client/chat/data.ts'
import { isToReadAgain } from '#client/core/data/changes.ts'
import { registerAccountCleanup } from '#client/core/session/accountCleanup.ts'
import type { MessagePage } from '#common/chat/functions.ts'

/** How many messages are read in one go. */
export const MESSAGE_PAGE = 50

/** What is wanted of a conversation when somebody comes: a certain message, or what is new. */
export const firstRead = (messageId?: string) => ({
  limit: MESSAGE_PAGE,
  ...(messageId ? { anchorMessageId: messageId } : { anchorUnread: true }),
})

let early: { channelId: string; asked: string; answer: Promise<MessagePage> } | undefined

/** Whoever comes with the address of a conversation has its messages on the way before the page is there to show them. */
export function readAddressedConversation({ pathname, search }: Pick<Location, 'pathname' | 'search'>) {
  const query = new URLSearchParams(search)
  const channelId = query.get('channel')
  if (pathname !== '/Chat' || !channelId) return
  const message = query.has('thread') ? undefined : query.get('message')
  const input = { channelId, ...firstRead(message ?? undefined) }
  early = { channelId, asked: JSON.stringify(input), answer: getChatMessages({ ...input, __fresh: true }) }
  early.answer.catch(() => {}) // the page says what is wrong
}

/** What is on its way since then, for whoever asks the same first. */
export function takeEarlyAnswer(input: object) {
  const answer = early?.asked === JSON.stringify(input) ? early.answer : undefined
  early = undefined
  return answer
}

// What happens before somebody takes the answer is missing in it.
window.addEventListener('ririda:entity-changed', ({ detail: { entity, id } }) => {
  if (entity === 'ChatMessage' || (entity === 'ChatChannel' && id === early?.channelId)) early = undefined
})
window.addEventListener('ririda:realtime-connected', ({ detail }) => {
  if (isToReadAgain(detail)) early = undefined
})
registerAccountCleanup(() => (early = undefined))
