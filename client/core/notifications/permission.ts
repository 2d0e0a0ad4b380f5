import { dispatchAppEvent } from '#client/core/data/changes.ts'
import { hasNotificationBridge, isWindowsDesktopShell, phonePlatform } from '#client/core/native/shell.ts'
import { resetDesktopNotificationPermission } from '#client/core/notifications/windowsShell.ts'
import { deviceStorage } from '#client/core/session/deviceStorage.ts'

declare global {
  interface WindowEventMap {
    'ririda:notification-permission-change': CustomEvent<{ permission: NotificationPermission }>
  }
}

type PermissionState = NotificationPermission | 'unsupported'

const CHANGED = 'ririda:notification-permission-change'
const ASKED_KEY = 'ririda:notifications-asked'

/** What the phone allows, as far as its shell has told. */
let phonePermission: NotificationPermission = 'default'

export function notePhonePermission(permission: NotificationPermission) {
  if (permission === phonePermission) return
  phonePermission = permission
  dispatchAppEvent(CHANGED, { permission })
}

/** Some browsers know notifications only inside an installed application. */
export function notificationPermission(): PermissionState {
  if (phonePlatform()) return phonePermission
  return 'Notification' in window ? Notification.permission : 'unsupported'
}

/** Asks the person, if they have not decided yet. Browsers allow it only right after a click or a key. */
export async function requestNotificationPermission(): Promise<PermissionState> {
  if (phonePlatform()) return (await import('#client/core/native/nativePush.ts')).requestNativeNotificationPermission()
  const known = notificationPermission()
  const isAskedAgain = known === 'denied' && hasNotificationBridge() && (await resetDesktopNotificationPermission())
  if (known !== 'default' && !isAskedAgain) return known
  deviceStorage.set(ASKED_KEY, 'yes')
  try {
    const permission = await Notification.requestPermission()
    dispatchAppEvent(CHANGED, { permission })
    return permission
  } catch {
    return notificationPermission()
  }
}

/** Calls back whenever the person has decided. Answers how to stop. */
export function onNotificationPermissionChange(listener: (permission: NotificationPermission) => void) {
  const follow = ({ detail }: CustomEvent<{ permission: NotificationPermission }>) => listener(detail.permission)
  window.addEventListener(CHANGED, follow)
  return () => window.removeEventListener(CHANGED, follow)
}

/**
 * Asks with the next click or key, as browsers demand, and once: who has closed the question finds it in the settings. A
 * phone's shell asks by itself. Answers how to call it off.
 */
export function installNotificationPermissionPrompt() {
  const connections = new AbortController()
  const options = { capture: true, signal: connections.signal }
  const remove = () => connections.abort()
  const isMute = isWindowsDesktopShell() && !hasNotificationBridge()
  const isDecided = notificationPermission() !== 'default' || deviceStorage.get(ASKED_KEY)
  if (phonePlatform() || isMute || isDecided) return remove

  function ask(event: Event) {
    if (!event.isTrusted || notificationPermission() !== 'default') return
    if (navigator.userActivation?.isActive === false) return
    remove()
    void requestNotificationPermission()
  }
  window.addEventListener('click', ask, options)
  window.addEventListener('keydown', ask, options)
  return remove
}
