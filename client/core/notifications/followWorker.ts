import { dispatchAppEvent } from '#client/core/data/changes.ts'
import { navigateToAppLink } from '#client/core/navigation/deepLinks.ts'
import type { WorkerMessage } from '#common/notifications/push.ts'

declare global {
  interface WindowEventMap {
    /** Something new was pushed: what counts or lists such things reads again. */
    'ririda:notification-received': CustomEvent<undefined>
    'ririda:incoming-call-push': CustomEvent<{ callId: string | null }>
  }
}

/** Hears what the service worker tells the open pages. */
export function followWorker() {
  if (!('serviceWorker' in navigator)) return
  navigator.serviceWorker.addEventListener('message', ({ data, ports }: MessageEvent<WorkerMessage | null>) => {
    if (data?.type === 'RIRIDA_NOTIFICATION_RECEIVED') dispatchAppEvent('ririda:notification-received', undefined)
    if (data?.type === 'RIRIDA_CALL_NOTIFICATION')
      dispatchAppEvent('ririda:incoming-call-push', { callId: data.callId })
    if (data && 'url' in data && data.url) ports[0]?.postMessage({ handled: navigateToAppLink(data.url) })
  })
}
