import { useText } from '#client/chat/shared/message/copy.ts'
import { useDates } from '#client/core/text/useDates.ts'
import type { resolvePresenceStatus } from '#client/ui/people/presence.ts'

/** Says whether somebody is here, or when they last were. */
export function usePresenceText() {
  const t = useText()
  const { formatRelativeTime } = useDates()
  return ({ isOnline, isLive, lastSeenAt }: Partial<ReturnType<typeof resolvePresenceStatus>> = {}) =>
    isLive
      ? t('In this call')
      : isOnline
        ? t('Online')
        : lastSeenAt
          ? t('Last seen {0}', formatRelativeTime(lastSeenAt))
          : t('Offline')
}
