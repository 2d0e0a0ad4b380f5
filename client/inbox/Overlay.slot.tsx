import { useEffect, useEffectEvent, useMemo, useRef } from 'react'
import { useConversations } from '#client/chat/shared/conversations.ts'
import { dismissNotifications, setAppBadgeCount } from '#client/core/notifications/notifications.ts'
import { useFocusSession } from '#client/focus/shared/useFocusSession.ts'
import { useUnreadCount, useUnreadCounts, useUnreadItems } from '#client/inbox/useInboxItems.ts'
import { useWindowsNotifications } from '#client/inbox/useWindowsNotifications.ts'
import { setShellCounts } from '#client/ui/frame/shellCounts.ts'
import { channelAttentionCount, chatUnreadBadgeCount } from '#common/chat/badges.ts'

/** Tells rail, tabs and the application's icon what is new, and closes the device's notifications of what was read. */
export default function Badges() {
  useWindowsNotifications()
  const { records: items, hasMore, isLoading, error } = useUnreadItems()
  const { conversations, isFresh } = useConversations()
  const inbox = useUnreadCount()
  const { meetings } = useUnreadCounts()
  const chat = chatUnreadBadgeCount(conversations)
  const session = useFocusSession()?.id
  useEffect(() => {
    setShellCounts({ inbox, chat, meetings })
    void setAppBadgeCount(session ? 0 : chat)
  }, [inbox, chat, meetings, session])
  const lastSession = useRef(session)
  useEffect(() => {
    const before = lastSession.current
    lastSession.current = session
    if (session) void dismissNotifications({ inbox: true })
    else if (before) void import('#client/focus/shared/sayFocusOver.tsx').then(late => late.sayFocusOver(before))
  }, [session])
  useEffect(
    () => () => {
      setShellCounts({ inbox: 0, chat: 0, meetings: 0 })
      void setAppBadgeCount(0)
    },
    [],
  )

  const itemIds = useMemo(() => items.map(({ id }) => id), [items])
  const channelIds = useMemo(() => conversations.filter(channelAttentionCount).map(({ id }) => id), [conversations])
  // What was read elsewhere while this page was closed.
  const isKnown = isFresh && !isLoading && !error
  const closeRead = useEffectEvent(
    () =>
      void dismissNotifications({
        unread: { itemIds: hasMore ? undefined : itemIds },
        channelIds: conversations.flatMap(({ id }) => (channelIds.includes(id) ? [] : id)),
      }),
  )
  useEffect(() => {
    if (isKnown) closeRead()
  }, [isKnown])
  useGone(itemIds, gone => dismissNotifications({ itemIds: gone }))
  useGone(channelIds, gone => dismissNotifications({ channelIds: gone }))
  return null
}

/** Hears which of the ids are no longer there, because somebody has read them here or on another device. */
function useGone(ids: string[], tell: (gone: string[]) => unknown) {
  const before = useRef(ids)
  useEffect(() => {
    const gone = before.current.filter(id => !ids.includes(id))
    before.current = ids
    if (gone.length) tell(gone)
  })
}
