import { useState, useSyncExternalStore } from 'react'
import { useText } from '#client/account/notifications/copy.ts'
import { savedSettings, saveSettings } from '#client/account/notifications/savedSettings.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import type { NotificationDeliverySettings } from '#common/notifications/settings.ts'

/** What the person has set, and what they are about to: their choices wait here until they are saved. */
export function useNotificationSettings() {
  const t = useText()
  const { answer, error } = useSyncExternalStore(savedSettings.subscribe, savedSettings.getSnapshot)
  const [draft, setDraft] = useState<NotificationDeliverySettings>()
  const [failure, setFailure] = useState<{ title: string; text: string }>()
  const [isSaving, setIsSaving] = useState(false)
  const settings = draft ?? answer?.settings

  async function save() {
    if (!draft || isSaving) return
    setIsSaving(true)
    setFailure(undefined)
    try {
      await saveSettings(draft)
      // What was chosen while this was on its way waits for the next time.
      setDraft(newest => (newest === draft ? undefined : newest))
      toast({ title: t('Notification settings saved') })
    } catch (error) {
      setFailure({ title: t('Could not save notification settings'), text: localizeUiError(error) })
    } finally {
      setIsSaving(false)
    }
  }

  return {
    answer,
    settings,
    /** Changes what is about to be saved. */
    edit: (change: Partial<NotificationDeliverySettings>) => {
      if (!settings) return
      const next = { ...settings, ...change }
      setDraft(JSON.stringify(next) === JSON.stringify(answer?.settings) ? undefined : next)
      setFailure(undefined)
    },
    undo: () => {
      setDraft(undefined)
      setFailure(undefined)
    },
    hasChanges: !!draft,
    isSaving,
    failure,
    loadError: error,
    reload: savedSettings.reload,
    save,
  }
}
