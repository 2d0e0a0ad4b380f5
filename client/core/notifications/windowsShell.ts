import { windowsHost } from '#client/core/native/shell.ts'
import { navigateToAppLink } from '#client/core/navigation/deepLinks.ts'
import { closeMatchingNotifications, type Dismissal } from '#client/core/notifications/closeMatchingNotifications.ts'

// In the desktop shell of Windows no service worker shows notifications: the page does, and the shell makes them the
// system's own.

const PATIENCE_MS = 3_500

/** What shows, by its tag, and whether the system has taken it. */
const shown = new Map<string, { notification: Notification; isShown: Promise<boolean> }>()

/** Lets the shell forget that the person once refused, so that they can be asked again. */
export function resetDesktopNotificationPermission() {
  const host = windowsHost()
  if (!host) return Promise.resolve(false)
  const requestId = crypto.randomUUID()
  return new Promise<boolean>(resolve => {
    const end = (ok: boolean) => {
      host.removeEventListener('message', hear)
      clearTimeout(timer)
      resolve(ok)
    }
    function hear(event: Event) {
      const { data } = event as MessageEvent<{ type?: string; requestId?: string; ok?: boolean } | null>
      if (data?.type === 'ririda.notification.reset.result' && data.requestId === requestId) end(data.ok === true)
    }
    host.addEventListener('message', hear)
    const timer = setTimeout(end, PATIENCE_MS, false)
    try {
      host.postMessage(`ririda.notification.reset:${requestId}`)
    } catch {
      end(false)
    }
  })
}

const isTaken = (notification: Notification) =>
  new Promise<boolean>(resolve => {
    const timer = setTimeout(() => {
      resolve(false)
      notification.close()
    }, PATIENCE_MS)
    const answer = (taken: boolean) => {
      clearTimeout(timer)
      resolve(taken)
    }
    notification.addEventListener('show', () => answer(true))
    for (const event of ['error', 'close']) notification.addEventListener(event, () => answer(false))
  })

/** Answers whether it shows. Another one with the same tag adds none. */
export async function showDesktopShellNotification(
  title: string,
  options: NotificationOptions & { tag: string; data: { url: string } },
) {
  const known = shown.get(options.tag)
  if (known) return known.isShown
  const notification = new Notification(title, options)
  const isShown = isTaken(notification)
  const entry = { notification, isShown }
  const forget = () => shown.get(options.tag) === entry && shown.delete(options.tag)
  shown.set(options.tag, entry)
  notification.addEventListener('close', forget)
  notification.addEventListener('click', event => {
    if (!event.isTrusted) return
    windowsHost()?.postMessage('ririda.notification.activate') // it brings its window to the front
    notification.close()
    navigateToAppLink(options.data.url)
  })
  const taken = await isShown
  if (!taken) forget()
  return taken
}

export const closeShown = (dismissal: Dismissal) =>
  closeMatchingNotifications(
    [...shown.values()].map(({ notification }) => notification),
    dismissal,
  )

export function closeInPageNotifications() {
  for (const { notification } of shown.values()) notification.close()
  shown.clear()
}
