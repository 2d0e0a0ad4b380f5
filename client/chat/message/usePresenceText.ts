import { useText } from '#client/chat/shared/message/copy.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { leaveEnd } from '#client/ui/people/leaveEnd.ts'
import type { resolvePresenceStatus } from '#client/ui/people/presence.ts'

type PresenceStatus = ReturnType<typeof resolvePresenceStatus>

/** Says whether somebody is here, or when they last were, and how they can be reached. */
export function usePresenceText() {
  const t = useText()
  const { formatDate, formatRelativeTime } = useDates()
  return ({ isOnline, isLive, lastSeenAt, leave, availability }: Partial<PresenceStatus> = {}) => {
    if (isLive) return t('In this call')
    if (leave) return t('On leave until {0}', leaveEnd(leave, formatDate))
    const presence = isOnline
      ? t('Online')
      : lastSeenAt
        ? t('Last seen {0}', formatRelativeTime(lastSeenAt))
        : t('Offline')
    const way = { AVAILABLE: '', BUSY: t('Busy'), AWAY: t('Away') }[availability ?? 'AVAILABLE']
    return way ? `${presence} · ${way}` : presence
  }
}
