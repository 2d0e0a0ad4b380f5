import { useEffect, useRef } from 'react'
import { entities } from '#client/core/data/entities.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { hasNotificationBridge } from '#client/core/native/shell.ts'
import { getDeviceId } from '#client/core/notifications/deviceId.ts'
import { showBrowserNotification } from '#client/core/notifications/notifications.ts'
import { closeInPageNotifications, closeShown } from '#client/core/notifications/windowsShell.ts'
import type { PushMessage } from '#common/notifications/push.ts'

/** What is older is no news any more. */
const FRESH_MS = 10 * 60_000

/** A call is over when it has stopped ringing, and its notification with it. */
async function show(told: PushMessage) {
  await showBrowserNotification(told)
  const { ringsUntil, tag } = told
  if (ringsUntil) setTimeout(() => closeShown({ tags: [tag] }), ringsUntil - Date.now())
}

/** Shows in the desktop application of Windows what the server has for it, once. */
export function useWindowsNotifications() {
  const isHere = hasNotificationBridge()
  const { records } = useRecords(
    'DesktopNotification',
    isHere ? { query: { device_id: getDeviceId() }, limit: 50 } : null,
  )
  const taken = useRef(new Set<string>())
  useEffect(() => {
    for (const { id, told, created_date } of records) {
      if (taken.current.has(id)) continue
      taken.current.add(id)
      if (Date.now() < (told.ringsUntil ?? Date.parse(created_date) + FRESH_MS)) void show(told)
      entities.DesktopNotification.delete(id).catch(() => {}) // another window of the application was quicker
    }
  }, [records])
  useEffect(() => (isHere ? closeInPageNotifications : undefined), [isHere])
}
