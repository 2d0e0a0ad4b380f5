import { completeSettings } from '#common/notifications/settings.ts'
import { readAccount, type StoredAccount, timeZoneOf } from '#server/core/accounts/accounts.ts'
import type { Call } from '#server/core/feature.ts'

type Saved = Pick<StoredAccount, 'notification_delivery' | 'timezone' | 'device_timezone'>

export const settingsOf = (account: Saved) => completeSettings(account.notification_delivery, timeZoneOf(account))

/** What the caller wants to hear, and how. */
export const readOwnSettings = async ({ queries, caller }: Pick<Call, 'queries' | 'caller'>) =>
  settingsOf(await readAccount(queries, caller.account))
