import { runWithOptimisticPlan } from '#client/core/data/optimisticChanges.ts'
import { callable } from '#client/core/data/serverFunctions.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import * as functions from '#common/email/setup/functions.ts'
import { type MailPreferences, usualMailSettings } from '#common/email/setup/records.ts'

const { saveMailSettings } = callable(functions, {})

/** How the person reads and writes mail here. */
export function useMailSettings() {
  const { records, isLoading, error, reload } = useRecords('MailSettings')
  const [own] = records
  const settings: MailPreferences = { ...usualMailSettings, ...own }
  const save = (patch: Partial<MailPreferences>) =>
    own
      ? runWithOptimisticPlan({ entity: 'MailSettings', action: 'updated', id: own.id, patch }, () =>
          saveMailSettings(patch),
        )
      : saveMailSettings(patch)
  /** False until it is known: nothing may happen by itself before that, such as marking mail as read. */
  const isKnown = !!own || (!isLoading && !error)
  return { settings, isKnown, error, reload, save }
}
