import { isCall, readPush } from '#client/boot/worker/readPush.ts'
import { worker } from '#client/boot/worker/scope.ts'
import { closeMatchingNotifications, type Dismissal } from '#client/core/notifications/closeMatchingNotifications.ts'
import type { WorkerMessage } from '#common/notifications/push.ts'

const findWindows = () => worker.clients.matchAll({ type: 'window', includeUncontrolled: true })

/** The tags of those that are on their way to the screen. */
const pushTagsInFlight = new Set<string>()

function payloadOf(data: PushMessageData | null): unknown {
  try {
    return data?.json()
  } catch {
    return { title: 'Ririda', body: data?.text() }
  }
}

async function tellPages(message: WorkerMessage) {
  for (const page of await findWindows()) page.postMessage(message)
}

/** Shows what was pushed, and tells the open pages. */
export async function receivePush(data: PushMessageData | null) {
  const { title, options, isCallPush, callId, ringsFor } = readPush(payloadOf(data))
  const tag = options.tag!
  if (pushTagsInFlight.has(tag)) return
  pushTagsInFlight.add(tag)
  const show = async () => {
    const shown = await worker.registration.getNotifications({ tag })
    if (!shown.length) await worker.registration.showNotification(title, options)
  }
  const told = tellPages(
    isCallPush ? { type: 'RIRIDA_CALL_NOTIFICATION', callId } : { type: 'RIRIDA_NOTIFICATION_RECEIVED' },
  )
  try {
    await Promise.all([told.catch(() => {}), show()])
  } finally {
    pushTagsInFlight.delete(tag)
  }
  if (!ringsFor) return
  await new Promise(resolve => setTimeout(resolve, ringsFor))
  await dismissNotifications({ tags: [tag] })
}

export async function dismissNotifications(dismissal: Dismissal) {
  closeMatchingNotifications(await worker.registration.getNotifications(), dismissal)
}

/** Asks a page to go somewhere by itself: a page that loads anew loses what runs in it, such as a call. */
async function isHandled(page: Client, message: WorkerMessage) {
  const { port1, port2 } = new MessageChannel()
  const answer = new Promise<boolean>(resolve => {
    port1.onmessage = ({ data }) => resolve(data?.handled === true)
    setTimeout(resolve, 1000, false)
  })
  page.postMessage(message, [port2])
  const handled = await answer
  port1.close()
  return handled
}

/** Leads the person to what a notification tells of. */
export async function openNotification(notification: Notification, action: string) {
  notification.close()
  if (action === 'dismiss-call') return null
  const { url = '/', type, callId = null } = (notification.data ?? {}) as Record<string, string>
  const [page] = await findWindows()
  if (!page) return worker.clients.openWindow(url)
  await page.focus().catch(() => {})
  const message: WorkerMessage = isCall(type)
    ? { type: 'RIRIDA_CALL_NOTIFICATION', callId, url, open: true }
    : { type: 'RIRIDA_OPEN_NOTIFICATION', url }
  if (await isHandled(page, message).catch(() => false)) return page
  // The browser lets a worker lead only the pages that it serves.
  return page.navigate(url).catch(() => worker.clients.openWindow(url))
}
