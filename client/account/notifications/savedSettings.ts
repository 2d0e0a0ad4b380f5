import { createAnswerStore } from '#client/account/notifications/createAnswerStore.ts'
import { notificationSettingsService } from '#client/account/notifications/notificationSettingsService.ts'
import { dispatchAppEvent } from '#client/core/data/changes.ts'
import type { NotificationChannel, NotificationDeliverySettings } from '#common/notifications/settings.ts'

declare global {
  interface WindowEventMap {
    /** The person has saved what they want to hear. */
    'ririda:notification-settings-changed': CustomEvent<NotificationDeliverySettings>
  }
}

export const savedSettings = createAnswerStore(notificationSettingsService.get, reload => {
  // The server tells of every change to the account: a number verified in another tab makes more possible here.
  const follow = ({ detail }: WindowEventMap['ririda:entity-changed']) => {
    if (detail.entity === 'User') reload()
  }
  window.addEventListener('ririda:entity-changed', follow)
  return () => window.removeEventListener('ririda:entity-changed', follow)
})

/** Stores them, and tells whoever goes by them. */
export async function saveSettings(settings: NotificationDeliverySettings) {
  const now = await notificationSettingsService.update(settings)
  savedSettings.set(now)
  dispatchAppEvent('ririda:notification-settings-changed', now.settings)
  dispatchAppEvent('ririda:profile-updated', { user: { notification_delivery: now.settings } })
}

const channelsInUse = ({ enabled, channels }: NotificationDeliverySettings) =>
  enabled ? channels : { inApp: false, email: false, sms: false, push: false }

/** Whether notifications come in this way. */
export const isChannelOn = (channel: NotificationChannel, settings: NotificationDeliverySettings) =>
  channelsInUse(settings)[channel]

let changing: Promise<unknown> = Promise.resolve()

/** Turns one way on or off, after those before, and leaves the others as another device may have set them meanwhile. */
export function saveChannel(channel: NotificationChannel, isOn: boolean) {
  const saving = changing.then(async () => {
    const { settings } = await notificationSettingsService.get()
    const channels = { ...channelsInUse(settings), [channel]: isOn }
    await saveSettings({ ...settings, enabled: settings.enabled || isOn, channels })
  })
  changing = saving.catch(() => {})
  return saving
}
