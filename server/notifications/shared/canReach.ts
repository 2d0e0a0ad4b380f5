import type { StoredAccount } from '#server/core/accounts/accounts.ts'
import type { OutwardWay } from '#server/notifications/shared/notify.ts'
import { settingsOf } from '#server/notifications/shared/readOwnSettings.ts'

/** Whether others may write to somebody in this way: they have confirmed where it leads, and have not turned it off. */
export function canReach(account: StoredAccount, way: OutwardWay) {
  const { enabled, channels } = settingsOf(account)
  return (
    account.status !== 'DISABLED' &&
    enabled &&
    channels[way] &&
    !!(way === 'sms' ? account.verified_phone : account.email_verified)
  )
}
