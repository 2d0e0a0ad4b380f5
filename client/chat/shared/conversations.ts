import { useSyncExternalStore } from 'react'
import { createConversationList } from '#client/chat/createConversationList.ts'
import { getChatChannels, updateChatReadState } from '#client/chat/data.ts'
import { readAddressedConversation } from '#client/chat/firstRead.ts'
import { emitEntityChange, type EntityChangeEvent, isToReadAgain } from '#client/core/data/changes.ts'
import { entities } from '#client/core/data/entities.ts'
import { forgetReads } from '#client/core/http/readThrough.ts'
import { registerAccountCleanup } from '#client/core/session/accountCleanup.ts'

/** The server tells only of the active workspace, and of what is the person's own. */
const REFRESH_MS = 60_000

export const conversationList = createConversationList({
  async read(channelIds, __fresh, __staleIfError) {
    const { channels } = await getChatChannels({ scope: 'account', channelIds, __fresh, __staleIfError })
    if (__fresh) forgetOthers(channels, channelIds)
    return channels
  },
  markRead: (channelId, lastReadMessageId) => updateChatReadState({ channelId, lastReadMessageId }),
})

/** The device keeps no messages of a conversation that the person can no longer open. */
function forgetOthers(channels: readonly { id: string }[], asked?: readonly string[]) {
  const open = new Set(channels.map(({ id }) => id))
  if (asked?.every(id => open.has(id))) return
  void forgetReads(key => {
    const [, id] = /::read:function:getChatMessages:\{"channelId":"([^"]+)/.exec(key) ?? []
    return !!id && !open.has(id) && (!asked || asked.includes(id))
  })
}

/** All conversations of the person, in whichever workspace, with what is new in each. Nobody has to refresh them. */
export const useConversations = () => useSyncExternalStore(conversationList.subscribe, conversationList.getSnapshot)

readAddressedConversation(window.location)

/** What is told of a call does not say where it is. */
async function followRinging({ id, action, phase }: EntityChangeEvent) {
  if (phase === 'optimistic') return
  const { conversations } = conversationList.getSnapshot()
  const ringing = conversations.flatMap(each => (each.ringing_call_count ? each.id : []))
  const call = action === 'created' && id ? await entities.CallSession.get(id).catch(() => null) : null
  const places = call ? (call.status === 'RINGING' ? [call.scope_id] : []) : ringing
  for (const place of places) void conversationList.refresh(place)
}

let reloadedAt = Date.now()
function reloadIfOld() {
  if (document.hidden || Date.now() - reloadedAt < REFRESH_MS) return
  reloadedAt = Date.now()
  conversationList.reload()
}
window.addEventListener('ririda:entity-changed', ({ detail }) => {
  conversationList.hear(detail)
  if (detail.entity === 'CallSession') void followRinging(detail)
  // What somebody has deleted for themselves in another tab is gone in this one too.
  if (detail.entity === 'HiddenMessage')
    for (const id of detail.within?.message_id ?? []) emitEntityChange('ChatMessage', 'deleted', null, id)
})
window.addEventListener('ririda:realtime-connected', ({ detail }) => {
  if (isToReadAgain(detail, conversationList.getSnapshot())) conversationList.reload()
})
window.addEventListener('workspace-access-changed', () => conversationList.reload())
document.addEventListener('visibilitychange', reloadIfOld)
setInterval(reloadIfOld, REFRESH_MS + 1000)
registerAccountCleanup(() => conversationList.clear())
