/*
 * Connects the page to the phone's push notifications: it gets a token, registers it with the
 * server, and takes notifications away once they are read or the person signs out. The token comes
 * as an event and not as the result of `register()`, so `waiting` links the listener from
 * `install` to the promise in `askForToken`. Installing comes before registering, because it sets
 * up the listeners and learns the permission. Where the push plugin is absent, installing,
 * dismissing and clearing do nothing.
 */
import { dispatchAppEvent } from '#client/core/data/changes.ts'
import { request } from '#client/core/http/httpClient.ts'
import { phonePlatform, requireShellPlugin, shellPlugin } from '#client/core/native/shell.ts'
import { navigateToAppLink } from '#client/core/navigation/deepLinks.ts'
import { type Dismissal, isOfRead, normalizeDismissal } from '#client/core/notifications/closeMatchingNotifications.ts'
import { getDeviceId } from '#client/core/notifications/deviceId.ts'
import { notePhonePermission, notificationPermission } from '#client/core/notifications/permission.ts'
import { registerAccountCleanup } from '#client/core/session/accountCleanup.ts'

const TOKEN_PATIENCE_MS = 15_000

/** Android's importances, and what its lock screen shows of a message: nothing before it is unlocked. */
const [LOW, HIGH] = [2, 4]
const PRIVATE = 0

/**
 * The last token told, or '' before the first one and after signing out.
 */
let token = ''
let waiting: { take: (token: string) => void; fail: (error: Error) => void } | undefined

const noToken = () => new Error('Could not register this device for notifications.')

async function install() {
  const push = shellPlugin('RiridaPush')
  if (!push) return
  await push.on('token', told => {
    // Worked out before `token` is overwritten. Only a change that nobody asked for counts: with
    // 'a' known and no one waiting, 'b' raises the event, while a first token or one that
    // `askForToken` awaits does not, as that registration sends it itself.
    const isNew = !!token && token !== told.token && !waiting
    token = told.token
    waiting?.take(token)
    if (isNew) window.dispatchEvent(new Event('ririda:register-push-device'))
  })
  await push.on('failed', () => waiting?.fail(noToken()))
  await push.on('received', () => dispatchAppEvent('ririda:notification-received', undefined))
  await push.on('opened', ({ data }) => {
    if (typeof data.url === 'string') navigateToAppLink(data.url)
  })
  const channel = { visibility: PRIVATE }
  await push.createChannel?.({
    ...channel,
    id: 'ririda-notifications',
    name: 'Ririda notifications',
    importance: HIGH,
    vibration: true,
  })
  await push.createChannel?.({
    ...channel,
    id: 'ririda-notifications-quiet',
    name: 'Ririda silent notifications',
    importance: LOW,
    vibration: false,
  })
  registerAccountCleanup(() => clearNativePush().catch(() => {}))
  // Awaited last, so that `register` can read the permission as soon as installing is done.
  await refreshNativeNotificationPermission()
}

let installing: Promise<void> | undefined

/** Connects the page to the phone's notifications, once. */
export const installNativePush = () => (installing ??= install())

/** The person may have changed their mind in the phone's settings. */
export async function refreshNativeNotificationPermission() {
  const push = shellPlugin('RiridaPush')
  if (push) notePhonePermission((await push.permission()).permission)
  return notificationPermission()
}

export async function requestNativeNotificationPermission() {
  notePhonePermission((await requireShellPlugin('RiridaPush').requestPermission()).permission)
  return notificationPermission()
}

/**
 * Settles with whichever comes first: the token, a `failed` event, a rejected `register()` or the
 * timeout. The timer runs on after that, but rejecting a settled promise has no effect.
 */
const askForToken = () =>
  new Promise<string>((resolve, reject) => {
    setTimeout(() => reject(new Error('Notification registration timed out.')), TOKEN_PATIENCE_MS)
    // Has to be set before `register()` is called, or a token told quickly would find nobody
    // waiting.
    waiting = { take: resolve, fail: reject }
    requireShellPlugin('RiridaPush').register().catch(reject)
  }).finally(() => (waiting = undefined))

async function register(language: string) {
  await installNativePush()
  // Ends here before a token is asked for, so nothing reaches the server without permission.
  if (notificationPermission() !== 'granted') return null
  const { environment, configured } = await requireShellPlugin('RiridaPush').environment()
  if (!configured) throw new Error('Notifications need Google push configuration.')
  return request<{ ok: boolean }>('POST', '/notifications/native/device', {
    token: await askForToken(),
    environment,
    deviceId: getDeviceId(),
    language,
    transport: phonePlatform() === 'android' ? 'fcm' : 'apns',
  })
}

/**
 * Callers share the registration that is running, even if they name another language. This also
 * keeps `waiting` to one asker at a time; a second would replace the first, which would then time
 * out.
 */
let registering: ReturnType<typeof register> | undefined

/** Has the server tell this phone what is new. Null while the person wants no notifications. */
export const registerNativePushDevice = (language = 'en') =>
  (registering ??= register(language).finally(() => (registering = undefined)))

/** Takes back what the person has read elsewhere. Answers whether there was anything. */
export async function dismissNativeNotifications(dismissal: Dismissal) {
  const meant = normalizeDismissal(dismissal)
  const push = shellPlugin('RiridaPush')
  if (!meant || !push) return false
  const { notifications } = await push.delivered()
  const ids = notifications.flatMap(({ id, data }) => {
    const { id: item, channelId, channel_id, callId: call, tag } = data as Record<string, string | undefined>
    // One match is enough. Absent fields are compared as '', and the channel goes by either
    // spelling. A notification tagged 'inbox:7' goes when the whole inbox is meant, whatever its
    // item id.
    const isMeant =
      meant.itemIds.includes(item ?? '') ||
      meant.channelIds.includes((channelId || channel_id) ?? '') ||
      meant.tags.includes(tag ?? '') ||
      (meant.inbox && tag?.startsWith('inbox:')) ||
      (meant.unread && isOfRead(meant.unread, { item, channel: channelId || channel_id, call }))
    return isMeant ? id : []
  })
  if (ids.length) await push.remove({ ids })
  return ids.length > 0
}

/** Whoever has signed out is told nothing more on this phone, and leaves nothing behind there. */
export async function clearNativePush() {
  const push = shellPlugin('RiridaPush')
  if (!push) return
  // Forgotten first, so that the next token told counts as a first one and does not raise the
  // event for registering again.
  token = ''
  await push.unregister()
  const { notifications } = await push.delivered()
  await push.remove({ ids: notifications.map(({ id }) => id) })
}
