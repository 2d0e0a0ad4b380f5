import { callable } from '#client/core/data/serverFunctions.ts'
import { request } from '#client/core/http/httpClient.ts'
import { hasNotificationBridge, phonePlatform } from '#client/core/native/shell.ts'
import { getDeviceId } from '#client/core/notifications/deviceId.ts'
import { notificationPermission, onNotificationPermissionChange } from '#client/core/notifications/permission.ts'
import { registerAccountCleanup } from '#client/core/session/accountCleanup.ts'
import * as functions from '#common/notifications/functions.ts'
import type { PushSubscriptionData } from '#common/notifications/push.ts'

declare global {
  interface WindowEventMap {
    /** This device has to be registered for push messages again. */
    'ririda:register-push-device': Event
  }
}

const { getWebPushPublicKey, registerPushSubscription } = callable(functions)

const WORKER_PATIENCE_MS = 2500

/** The service worker once it is ready, or null where there is none. */
export async function serviceWorkerReady(): Promise<ServiceWorkerRegistration | null> {
  if (!('serviceWorker' in navigator)) return null
  const impatience = new Promise<null>(resolve => setTimeout(resolve, WORKER_PATIENCE_MS, null))
  return Promise.race([navigator.serviceWorker.ready, impatience]).catch(() => null)
}

function toBytes(base64url: string) {
  const text = atob(base64url.replaceAll('-', '+').replaceAll('_', '/'))
  return Uint8Array.from(text, letter => letter.charCodeAt(0))
}

async function subscribeWebPush(publicKey: string) {
  if (notificationPermission() !== 'granted' || !('PushManager' in window) || !isSecureContext || !publicKey)
    return null
  const manager = (await serviceWorkerReady())?.pushManager
  if (!manager) return null
  const subscription =
    (await manager.getSubscription()) ??
    (await manager.subscribe({ userVisibleOnly: true, applicationServerKey: toBytes(publicKey) }))
  return subscription.toJSON() as PushSubscriptionData
}

let running: ReturnType<typeof subscribeWebPush> | undefined
let leaving: Promise<unknown> = Promise.resolve()

/** This browser's subscription to push messages, or null where the person or the browser wants none. */
export const ensureWebPushSubscription = (publicKey: string) =>
  (running ??= leaving.then(() => subscribeWebPush(publicKey)).finally(() => (running = undefined)))

/** Has the server push to this device what it has for the person. False where that can not be. */
export async function registerPushDevice(language: string) {
  if (phonePlatform()) {
    const { registerNativePushDevice } = await import('#client/core/native/nativePush.ts')
    return !!(await registerNativePushDevice(language))?.ok
  }
  if (notificationPermission() !== 'granted') return false
  if (hasNotificationBridge()) {
    const device = { token: getDeviceId(), deviceId: getDeviceId(), language, transport: 'windows' }
    return (await request<{ ok: boolean }>('POST', '/notifications/native/device', device)).ok
  }
  const { publicKey } = await getWebPushPublicKey({})
  const subscription = await ensureWebPushSubscription(publicKey)
  if (!subscription?.endpoint) return false
  const { userAgent, platform } = navigator
  const deviceId = getDeviceId()
  await registerPushSubscription({ subscription, deviceId, language, userAgent, platform, appUrl: location.origin })
  return true
}

/** While somebody is signed in, this device hears of what is new for them. Answers how to stop. */
export function followPush() {
  const register = () =>
    void registerPushDevice(document.documentElement.lang).catch(error => console.warn('No push messages', error))
  const stop = onNotificationPermissionChange(register)
  window.addEventListener('ririda:register-push-device', register)
  register()
  return () => {
    stop()
    window.removeEventListener('ririda:register-push-device', register)
  }
}

/** What was pushed for one person, the next one at this browser neither gets nor sees. */
async function unsubscribe() {
  const registration = await navigator.serviceWorker?.getRegistration()
  for (const notification of (await registration?.getNotifications()) ?? []) notification.close()
  await (await registration?.pushManager?.getSubscription())?.unsubscribe()
}
registerAccountCleanup(() => (leaving = unsubscribe().catch(() => {})))
