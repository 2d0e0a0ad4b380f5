import { useState, useSyncExternalStore } from 'react'
import { useText } from '#client/account/notifications/copy.ts'
import { createAnswerStore } from '#client/account/notifications/createAnswerStore.ts'
import { notificationSettingsService } from '#client/account/notifications/notificationSettingsService.ts'
import { dispatchAppEvent } from '#client/core/data/changes.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { browserTimeZone } from '#common/core/text/timeZones.ts'
import type { NotificationDeliverySettings } from '#common/notifications/settings.ts'

declare global {
  interface WindowEventMap {
    /** The person has saved what they want to hear. */
    'ririda:notification-settings-changed': CustomEvent<NotificationDeliverySettings>
  }
}

/** Whoever has not said where they are is taken to be where their device is. */
async function readSettings() {
  const answer = await notificationSettingsService.get()
  answer.settings.quietHours.timeZone ||= browserTimeZone()
  return answer
}

const saved = createAnswerStore(readSettings, reload => {
  // The server tells of every change to the account: a number verified in another tab makes more possible here.
  const follow = ({ detail }: WindowEventMap['ririda:entity-changed']) => {
    if (detail.entity === 'User') reload()
  }
  window.addEventListener('ririda:entity-changed', follow)
  return () => window.removeEventListener('ririda:entity-changed', follow)
})

/** What the person has set, and what they are about to: their choices wait here until they are saved. */
export function useNotificationSettings() {
  const t = useText()
  const { answer, error } = useSyncExternalStore(saved.subscribe, saved.getSnapshot)
  const [draft, setDraft] = useState<NotificationDeliverySettings>()
  const [failure, setFailure] = useState<{ title: string; text: string }>()
  const [isSaving, setIsSaving] = useState(false)
  const settings = draft ?? answer?.settings

  async function save() {
    if (!draft || isSaving) return
    setIsSaving(true)
    setFailure(undefined)
    try {
      const now = await notificationSettingsService.update(draft)
      saved.set(now)
      // What was chosen while this was on its way waits for the next time.
      setDraft(newest => (newest === draft ? undefined : newest))
      toast({ title: t('Notification settings saved') })
      dispatchAppEvent('ririda:notification-settings-changed', now.settings)
      dispatchAppEvent('ririda:profile-updated', { user: { notification_delivery: now.settings } })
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
    reload: saved.reload,
    save,
  }
}
