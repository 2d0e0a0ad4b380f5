import { useSyncExternalStore } from 'react'
import { getChatChannels, updateChatReadState } from '#client/chat/data.ts'
import { createConversationList } from '#client/chat/shared/createConversationList.ts'
import { readAddressedConversation } from '#client/chat/shared/firstRead.ts'
import { emitEntityChange } from '#client/core/data/changes.ts'
import { registerAccountCleanup } from '#client/core/session/accountCleanup.ts'

/** The server tells only of the active workspace, and of what is the person's own. */
const REFRESH_MS = 60_000

export const conversationList = createConversationList({
  read: async (channelIds, __fresh) => (await getChatChannels({ scope: 'account', channelIds, __fresh })).channels,
  markRead: (channelId, lastReadMessageId) => updateChatReadState({ channelId, lastReadMessageId }),
})

/** All conversations of the person, in whichever workspace, with what is new in each. Nobody has to refresh them. */
export const useConversations = () => useSyncExternalStore(conversationList.subscribe, conversationList.getSnapshot)

readAddressedConversation(window.location)

let reloadedAt = Date.now()
function reloadIfOld() {
  if (document.hidden || Date.now() - reloadedAt < REFRESH_MS) return
  reloadedAt = Date.now()
  conversationList.reload()
}
window.addEventListener('ririda:entity-changed', ({ detail }) => {
  conversationList.hear(detail)
  // What somebody has deleted for themselves in another tab is gone in this one too.
  if (detail.entity === 'HiddenMessage')
    for (const id of detail.within?.message_id ?? []) emitEntityChange('ChatMessage', 'deleted', null, id)
})
window.addEventListener('ririda:realtime-connected', ({ detail }) => {
  if (!detail.isComplete || conversationList.getSnapshot().error) conversationList.reload()
})
window.addEventListener('workspace-access-changed', () => conversationList.reload())
document.addEventListener('visibilitychange', reloadIfOld)
setInterval(reloadIfOld, REFRESH_MS + 1000)
registerAccountCleanup(() => conversationList.clear())
