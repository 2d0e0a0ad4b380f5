import { useText } from '#client/chat/shared/message/copy.ts'
import { useDates } from '#client/core/text/useDates.ts'
import type { resolvePresenceStatus } from '#client/ui/people/presence.ts'
import type { Absence } from '#common/attendance/leave/functions.ts'

/** Days end where the person is, hours by the clock of whoever reads. */
const lastOf = ({ leave_type, time_zone: timeZone }: Absence): Intl.DateTimeFormatOptions =>
  leave_type === 'DAILY' ? { month: 'short', day: 'numeric', timeZone } : { hour: 'numeric', minute: '2-digit' }

/** Says whether somebody is here, or when they last were. */
export function usePresenceText() {
  const t = useText()
  const { formatDate, formatRelativeTime } = useDates()
  return ({ isOnline, isLive, lastSeenAt, leave }: Partial<ReturnType<typeof resolvePresenceStatus>> = {}) =>
    isLive
      ? t('In this call')
      : leave
        ? t('On leave until {0}', formatDate(Date.parse(leave.end_date) - 1, lastOf(leave)))
        : isOnline
          ? t('Online')
          : lastSeenAt
            ? t('Last seen {0}', formatRelativeTime(lastSeenAt))
            : t('Offline')
}
