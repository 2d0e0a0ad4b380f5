export const NOTIFICATION_CHANNELS = ['inApp', 'email', 'sms', 'push'] as const
/** A way on which people are told. */
export type NotificationChannel = (typeof NOTIFICATION_CHANNELS)[number]

export const NOTIFICATION_EVENTS = [
  'assignments',
  'comments',
  'mentions',
  'chat',
  'calls',
  'meetings',
  'reminders',
  'approvals',
  'security',
  'reports',
  'support',
] as const
export type NotificationEvent = (typeof NOTIFICATION_EVENTS)[number]

export type Switches = Record<NotificationChannel, boolean>

/** Times of day, such as "22:00". */
export interface QuietHours {
  enabled: boolean
  start: string
  end: string
  /** Such as Europe/Istanbul. What is stored is empty while it is that of the profile. */
  timeZone: string
}

export const digests = ['instant', 'hourly', 'daily', 'weekly'] as const

/** What a person wants to be told, on which ways and when. */
export interface NotificationDeliverySettings {
  /** False turns everything off. */
  enabled: boolean
  channels: Switches
  events: Record<NotificationEvent, Switches>
  quietHours: QuietHours
  /** False: meetings make no sound in the application. */
  meetingActivitySound: boolean
  /** How notifications are gathered into mails. */
  digest: { frequency: (typeof digests)[number]; time: string }
}

const eachEvent = (switches: (event: NotificationEvent) => Switches) =>
  Object.fromEntries(NOTIFICATION_EVENTS.map(event => [event, switches(event)])) as Record<NotificationEvent, Switches>

/** Mails are for what people miss most when they are away, and an SMS for what can not wait. */
const mailed: NotificationEvent[] = [
  'assignments',
  'mentions',
  'meetings',
  'approvals',
  'security',
  'reports',
  'support',
]

const defaultNotificationSettings = (timeZone?: string | null): NotificationDeliverySettings => ({
  enabled: true,
  channels: { inApp: true, email: true, sms: false, push: true },
  events: eachEvent(event => ({
    inApp: true,
    email: mailed.includes(event),
    sms: event === 'calls' || event === 'security',
    push: true,
  })),
  quietHours: { enabled: false, start: '22:00', end: '08:00', timeZone: timeZone || '' },
  meetingActivitySound: true,
  digest: { frequency: 'instant', time: '09:00' },
})

/** What was saved, with the usual settings for all that it does not name. */
export function completeSettings(
  saved: Partial<NotificationDeliverySettings> | null | undefined,
  timeZone?: string | null,
): NotificationDeliverySettings {
  const usual = defaultNotificationSettings(timeZone)
  const quietHours = { ...usual.quietHours, ...saved?.quietHours }
  quietHours.timeZone ||= usual.quietHours.timeZone
  return { ...usual, ...saved, quietHours, events: { ...usual.events, ...saved?.events } }
}

/** Whether the person wants to hear of such things in this way at all. */
export const isWanted = (
  { enabled, channels, events }: NotificationDeliverySettings,
  event: NotificationEvent,
  channel: NotificationChannel,
) => enabled && channels[channel] && events[event][channel]

/** Neither the application nor a device tells of new messages, if a conversation is no exception. */
export const isChatSilent = (settings: NotificationDeliverySettings) =>
  !isWanted(settings, 'chat', 'inApp') && !isWanted(settings, 'chat', 'push')

/** The settings as the server answers them, with all that says whether each way leads to the person. */
export interface NotificationSettingsResponse {
  settings: NotificationDeliverySettings
  /** `configured`: this server can tell people in this way. */
  providers: Record<NotificationChannel, { configured: boolean }> & {
    push: {
      configured: boolean
      /** How many devices take notifications. */
      subscriptions: number
      devices: PushDevice[]
      androidConfigured: boolean
      nativeConfigured: boolean
      provider?: 'fcm' | 'apns'
    }
  }
  destinations: { email: string; phone: string }
  emailVerification: { verified: boolean }
  verification: { verified: boolean; phone: string; maskedPhone: string }
}

export interface PushDevice {
  deviceId: string
  lastPushAt: string | null
  lastPushStatus: 'ACCEPTED' | 'FAILED' | null
}
