import type { OnlineCheck } from '#common/attendance/records.ts'
import { OFFLINE_MINUTES } from '#common/attendance/wellbeingSettings.ts'

/** The online check as its form begins. What was saved stays as it is, also an empty text. */
export const onlineCheckFormDefaults = (saved: OnlineCheck | undefined, usualMessage: string): OnlineCheck => ({
  enabled: saved?.enabled === true,
  offlineMinutes: saved?.offlineMinutes ?? OFFLINE_MINUTES,
  channels: {
    notification: saved?.channels.notification !== false,
    email: saved?.channels.email === true,
    sms: saved?.channels.sms === true,
  },
  message: saved ? saved.message : usualMessage,
})
