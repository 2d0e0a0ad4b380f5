import { hasNotificationBridge, phonePlatform, shellPlugin } from '#client/core/native/shell.ts'
import {
  closeMatchingNotifications,
  type Dismissal,
  normalizeDismissal,
} from '#client/core/notifications/closeMatchingNotifications.ts'
import { notificationPermission } from '#client/core/notifications/permission.ts'
import { serviceWorkerReady } from '#client/core/notifications/webPush.ts'
import { closeShown, showDesktopShellNotification } from '#client/core/notifications/windowsShell.ts'
import { preview } from '#common/core/text/plainText.ts'

export interface NotificationRequest {
  title: string
  body?: string
  /** Where a click leads. Without it, to where the person is now. */
  url?: string
  /** Another one with the same tag takes its place. */
  tag?: string
  id?: string
  type?: string
  channelId?: string
  icon?: string
  renotify?: boolean
  requireInteraction?: boolean
  silent?: boolean
  vibrate?: number[]
  actions?: { action: string; title: string }[]
}

/** Shows a notification of the browser, if the person allows them. Answers whether it shows. */
export async function showBrowserNotification(request: NotificationRequest) {
  const title = preview(request.title)
  if (notificationPermission() !== 'granted' || !title) return false
  const { id, url = location.href, type = null, channelId = null, icon = '/branding/ririda-favicon.svg' } = request
  const actions = request.actions
    ?.map(action => ({ ...action, title: preview(action.title) }))
    .filter(action => action.title)
  const options = {
    body: preview(request.body),
    tag: request.tag ?? id ?? title,
    renotify: request.renotify ?? false,
    requireInteraction: request.requireInteraction ?? false,
    icon,
    badge: icon,
    data: { id, url, type, channelId },
    ...(Array.isArray(request.vibrate) && { vibrate: request.vibrate }),
  }
  if (hasNotificationBridge()) return showDesktopShellNotification(title, { ...options, silent: request.silent })
  const withActions = actions?.length ? { ...options, actions } : options // a page by itself may show none
  try {
    const registration = await serviceWorkerReady()
    if (registration) {
      await registration.showNotification(title, withActions)
      return true
    }
  } catch {
    // The page shows it by itself.
  }
  try {
    const notification = new Notification(title, options)
    notification.onclick = () => {
      window.focus()
      location.assign(url)
      notification.close()
    }
    return true
  } catch {
    return false // some phones let only a worker show them
  }
}

/** Closes what the person has read elsewhere. Answers whether there was anything to close, as far as the page can tell. */
export async function dismissNotifications(dismissal: Dismissal) {
  if (phonePlatform()) {
    const { dismissNativeNotifications } = await import('#client/core/native/nativePush.ts')
    return dismissNativeNotifications(dismissal).catch(() => false)
  }
  const meant = normalizeDismissal(dismissal)
  if (meant && hasNotificationBridge()) return closeShown(meant)
  if (!meant || !('serviceWorker' in navigator)) return false
  try {
    const { controller } = navigator.serviceWorker
    controller?.postMessage({ type: 'RIRIDA_DISMISS_NOTIFICATIONS', ...meant })
    const registration = await serviceWorkerReady()
    return registration ? closeMatchingNotifications(await registration.getNotifications(), meant) : !!controller
  } catch {
    return false
  }
}

/** The number on the icon of the installed application. */
export async function setAppBadgeCount(count = 0) {
  const shown = Math.max(0, Math.trunc(Number(count)) || 0)
  const app = shellPlugin('RiridaApp')
  try {
    if (app) await app.setBadge({ count: shown })
    else await (shown ? navigator.setAppBadge?.(shown) : navigator.clearAppBadge?.())
  } catch {
    // The system shows no numbers.
  }
}
