import { answerFromShell, dropEarlierBuilds, keepShell } from '#client/boot/worker/files.ts'
import { dismissNotifications, openNotification, receivePush } from '#client/boot/worker/notifications.ts'
import { worker } from '#client/boot/worker/scope.ts'
import { receiveSharedContent } from '#client/boot/worker/shares.ts'
import { followWindowsWidgets } from '#client/widgets/windows/followWindowsWidgets.ts'

// The application's own helper in the browser: it opens it without a connection, and hears from the server while no page
// is open. Of what the server says about people it keeps nothing.

// It waits until a page asks for it, which each does that opens. Whoever reloads in the moment in which it took over by itself
// could wait for long: browsers lose what the worker before it has to answer.
worker.addEventListener('install', event => event.waitUntil(keepShell()))
worker.addEventListener('activate', event => event.waitUntil(dropEarlierBuilds()))

worker.addEventListener('message', event => {
  const { type } = (event.data ?? {}) as { type?: string }
  if (type === 'RIRIDA_ACTIVATE_UPDATE') event.waitUntil(worker.skipWaiting())
  if (type === 'RIRIDA_DISMISS_NOTIFICATIONS') event.waitUntil(dismissNotifications(event.data))
})

worker.addEventListener('fetch', event => {
  const { method, url } = event.request
  const isShare = method === 'POST' && url === `${worker.location.origin}/share-target`
  const answer = isShare ? receiveSharedContent(event.request) : answerFromShell(event)
  if (answer) event.respondWith(answer)
})

worker.addEventListener('push', event => event.waitUntil(receivePush(event.data)))
worker.addEventListener('notificationclick', event =>
  event.waitUntil(openNotification(event.notification, event.action)),
)

followWindowsWidgets(worker)
