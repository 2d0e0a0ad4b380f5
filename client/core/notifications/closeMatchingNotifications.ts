// The page and its service worker share this.

/** Which notifications have nothing new to say any more, because the person has read it elsewhere. */
export interface Dismissal {
  itemIds?: unknown[]
  channelIds?: unknown[]
  tags?: unknown[]
  /** All that tell of inbox items. */
  inbox?: boolean
  /** All that tell of something else than this. Without a list, none of its sort. */
  unread?: Unread
}

interface Unread {
  itemIds?: string[]
  channelIds?: string[]
}

/** Whether a notification tells of what is no longer among the unread. A call ends by itself. */
export function isOfRead(
  { itemIds, channelIds }: Unread,
  { item, channel, call }: Partial<Record<'item' | 'channel' | 'call', string | null>>,
) {
  const [id, unread] = item ? [item, itemIds] : [channel, channelIds]
  return !call && !!id && !!unread && !unread.includes(id)
}

const toTexts = (values: unknown[] = []) => [
  ...new Set(values.filter(value => value !== null && value !== undefined && value !== '').map(String)),
]

/** The same with distinct texts, or nothing if it means no notification. */
export function normalizeDismissal(dismissal: Dismissal) {
  const [itemIds = [], channelIds = [], tags = []] = [dismissal.itemIds, dismissal.channelIds, dismissal.tags].map(
    toTexts,
  )
  const inbox = !!dismissal.inbox
  const { unread } = dismissal
  const isAny = inbox || unread || itemIds.length + channelIds.length + tags.length
  return isAny ? { itemIds, channelIds, tags, inbox, unread } : undefined
}

/** What the browser keeps with a notification. */
interface Data {
  id?: string | null
  channelId?: string | null
  channel_id?: string | null
  callId?: string | null
  url?: string | null
}

function channelOf(data: Data) {
  const named = data.channelId || data.channel_id
  if (named) return named
  const address = data.url ?? ''
  return URL.canParse(address, location.origin)
    ? (new URL(address, location.origin).searchParams.get('channel') ?? '')
    : ''
}

/** Closes those that are meant, and answers whether there were any. */
export function closeMatchingNotifications(
  shown: readonly Pick<Notification, 'tag' | 'data' | 'close'>[],
  dismissal: Dismissal,
) {
  const meant = normalizeDismissal(dismissal)
  if (!meant) return false
  const { itemIds, channelIds, tags, inbox, unread } = meant
  const matching = shown.filter(({ tag, data }) => {
    const said = (data ?? {}) as Data
    return (
      tags.includes(tag) ||
      itemIds.includes(said.id ?? '') ||
      (inbox && tag.startsWith('inbox:')) ||
      channelIds.includes(channelOf(said)) ||
      channelIds.some(id => tag.startsWith(`chat:${id}:`)) ||
      (unread && isOfRead(unread, { item: said.id, channel: channelOf(said), call: said.callId }))
    )
  })
  for (const notification of matching) notification.close()
  return matching.length > 0
}
