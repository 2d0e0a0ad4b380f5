import { completeSettings } from '#common/notifications/settings.ts'
import { readAccount, type StoredAccount } from '#server/core/accounts/accounts.ts'
import type { Call } from '#server/core/feature.ts'

type Saved = Pick<StoredAccount, 'notification_delivery' | 'timezone'>

export const settingsOf = ({ notification_delivery, timezone }: Saved) =>
  completeSettings(notification_delivery, timezone)

/** What the caller wants to hear, and how. */
export const readOwnSettings = async ({ queries, caller }: Pick<Call, 'queries' | 'caller'>) =>
  settingsOf(await readAccount(queries, caller.account))
