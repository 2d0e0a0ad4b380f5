import { useSyncExternalStore } from 'react'
import { setAppBadgeCount } from '#client/core/notifications/notifications.ts'
import { registerAccountCleanup } from '#client/core/session/accountCleanup.ts'
import { type Badges, createBadgeStore } from '#client/inbox/shared/createBadgeStore.ts'
import { getNews } from '#client/inbox/shared/data.ts'

const badgeStore = createBadgeStore(
  () => getNews({ __fresh: true }),
  ({ chat }) => setAppBadgeCount(chat),
)
registerAccountCleanup(badgeStore.clear)

/**
 * What is new for the person, wherever they are. It follows by itself what happens.
 *
 *     const unread = useBadges(badges => badges.inbox)
 *     const badge = useBadges(badges => badges.conversations[id])
 */
export const useBadges = <Part>(select: (badges: Badges) => Part) =>
  useSyncExternalStore(badgeStore.subscribe, () => select(badgeStore.getSnapshot()))
