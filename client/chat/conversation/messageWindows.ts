import { createMessageWindow, type MessageWindow } from '#client/chat/conversation/createMessageWindow.ts'
import { getChatMessages } from '#client/chat/data.ts'
import { takeEarlyAnswer } from '#client/chat/firstRead.ts'
import { isToReadAgain } from '#client/core/data/changes.ts'
import { entityClient } from '#client/core/data/entityClient.ts'
import { registerAccountCleanup } from '#client/core/session/accountCleanup.ts'
import { setWithLimit } from '#common/core/setWithLimit.ts'

/** Whoever goes back and forth finds each conversation as it was. */
const keptWindows = 20
const windows = new Map<string, MessageWindow>()

/** What this page knows of a conversation, or of the thread under one of its messages. */
export function openMessageWindow(channelId: string, workspaceId: string | null, parentMessageId?: string) {
  const key = `${channelId} ${parentMessageId ?? ''}`
  const view =
    windows.get(key) ??
    createMessageWindow(
      { channelId, parentMessageId },
      {
        read(wanted, isFresh = true) {
          const input = { channelId, parentMessageId, ...wanted }
          return (isFresh && takeEarlyAnswer(input)) || getChatMessages({ ...input, __fresh: isFresh })
        },
        readAgain: id =>
          entityClient.filter('ChatMessage', { id }, '-created_date', id.length, {
            requestWorkspaceId: workspaceId ?? undefined,
            projection: 'shown',
            fresh: true,
          }),
      },
    )
  setWithLimit(windows, key, view, keptWindows)
  return view
}

window.addEventListener('ririda:entity-changed', ({ detail }) => {
  const isAny = detail.entity === 'ChatMessage' && !detail.id // nobody knows which
  for (const view of windows.values())
    if (isAny) void view.refresh()
    else view.hear(detail)
})
window.addEventListener('ririda:realtime-connected', ({ detail }) => {
  for (const view of windows.values()) if (isToReadAgain(detail, view.getSnapshot())) void view.refresh()
})
registerAccountCleanup(() => windows.clear())
