import { getReplyThreads } from '#client/chat/data.ts'
import { createReplyThreadCache } from '#client/chat/shared/createReplyThreadCache.ts'
import { type EntityChangeEvent, isToReadAgain } from '#client/core/data/changes.ts'
import { registerAccountCleanup } from '#client/core/session/accountCleanup.ts'

export const replyThreads = createReplyThreadCache((workspace_id, __fresh) =>
  getReplyThreads({ workspace_id, __fresh }),
)

/** Each reply also changes the message that it answers, so that no new message by itself is news of a thread. */
export const isAboutThreads = ({ entity, action }: Pick<EntityChangeEvent, 'entity' | 'action'>) =>
  entity === 'ReplyReadState' || (entity === 'ChatMessage' && action !== 'created')

/** What this person writes, renames or leaves can change threads at once. */
const isOwn = ({ entity, phase }: EntityChangeEvent) =>
  !!phase && (entity === 'ChatMessage' || entity === 'ChatChannel')

window.addEventListener('ririda:realtime-connected', ({ detail }) => {
  if (isToReadAgain(detail)) replyThreads.invalidate()
})
window.addEventListener('ririda:notification-received', replyThreads.invalidate)
window.addEventListener('ririda:entity-changed', ({ detail }) => {
  if (isAboutThreads(detail) || isOwn(detail)) replyThreads.invalidate()
})
registerAccountCleanup(() => replyThreads.clear())
