import { change, read } from '#common/core/functions.ts'
import type { PushSubscriptionData } from '#common/notifications/push.ts'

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
