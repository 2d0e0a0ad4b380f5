import type { NotificationMode } from '#common/chat/badges.ts'
import { change, read } from '#common/core/functions.ts'
import type { PushSubscriptionData } from '#common/notifications/push.ts'
import type { NotificationChannel, Switches } from '#common/notifications/settings.ts'

export interface ChatNotificationChange {
  channelId: string
  mode?: NotificationMode
  /** Ways to hear of this conversation although chat messages are turned off there, or no longer. */
  exception_channels?: Partial<Switches>
  /** The person has agreed to exceptions from their settings. */
  confirmGlobalOverride?: boolean
}

export interface ChatNotificationAnswer {
  preference?: {
    channel_id: string
    workspace_id: string | null
    mode: NotificationMode
    effective_mode: NotificationMode
    exceptions: Partial<Switches>
  }
  /** All conversations that have changed: a section changes those in it. */
  affectedChannelIds?: string[]
  /** Nothing was saved: the person has to agree first. */
  confirmationRequired?: boolean
  /** The ways that their settings have turned off. */
  channels?: NotificationChannel[]
  isSection?: boolean
}

/** Saves of which messages in a conversation the caller wants to hear. */
export const saveChatNotificationPreference = change<(input: ChatNotificationChange) => ChatNotificationAnswer>({
  cooldownMs: 0,
})

/** A conversation of which the caller hears in ways that are turned off for chat messages, or did once. */
export interface ChatNotificationException {
  channelId: string
  name: string
  workspaceName: string
  mode: NotificationMode
  channels: Partial<Switches>
}

export const getChatNotificationExceptions = read<(input: object) => ChatNotificationException[]>({
  isAccountWide: true,
})

/** The key by which browsers know that a push message comes from this server. */
export const getWebPushPublicKey = read<(input: object) => { publicKey: string }>({ isDirect: true })

/** Has push messages for the caller go to this browser too, until their session in it ends. */
export const registerPushSubscription = change<
  (input: {
    subscription: PushSubscriptionData
    deviceId: string
    language: string
    userAgent?: string
    platform?: string
    appUrl?: string
  }) => { ok: true }
>({ isDirect: true })
